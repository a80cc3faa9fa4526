import { ref } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { attempt } from '@/utils/attempt'

export type LoadState = 'loading' | 'ready' | 'empty' | 'failed'

/** Loads one record and hands it to `apply`. Of overlapping loads only the latest counts. */
export function useRecordLoad<Item>(
  fetchRecord: () => Promise<Item | null | undefined>,
  apply: (record: Item) => unknown,
) {
  const state = ref<LoadState>('loading')
  const latest = useLatest()

  async function fetchAndApply(isCurrent: () => boolean): Promise<LoadState> {
    const record = await fetchRecord()
    if (!record) return 'empty'
    if (isCurrent()) await apply(record)
    return 'ready'
  }

  async function load() {
    const isCurrent = latest.take()
    state.value = 'loading'
    const loaded = await attempt(fetchAndApply(isCurrent))
    if (isCurrent()) state.value = loaded.value ?? 'failed'
  }

  return { state, load }
}
