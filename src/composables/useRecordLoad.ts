import { ref } from 'vue'
import { useLatest } from '@/utils/latest'

export type LoadState = 'loading' | 'ready' | 'empty' | 'failed'

/** Loads one record and hands it to `apply`. Of overlapping loads only the latest counts. */
export function useRecordLoad<Item>(
  fetchRecord: () => Promise<Item | null | undefined>,
  apply: (record: Item) => unknown,
) {
  const state = ref<LoadState>('loading')
  const latest = useLatest()

  async function load() {
    const isCurrent = latest.take()
    const settle = (outcome: LoadState) => {
      if (isCurrent()) state.value = outcome
    }
    state.value = 'loading'
    try {
      const record = await fetchRecord()
      if (record && isCurrent()) await apply(record)
      settle(record ? 'ready' : 'empty')
    } catch (error) {
      // The request function has told the user; the page offers another try.
      console.warn('[record] loading the record failed', error)
      settle('failed')
    }
  }

  return { state, load }
}
