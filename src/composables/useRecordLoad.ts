import { ref, shallowRef } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { attempt } from '@/utils/attempt'

export type LoadState = 'loading' | 'ready' | 'empty' | 'failed'

/** Loads one record, or the figures of one read. Of overlapping loads only the latest counts. */
export function useRecordLoad<Item>(
  fetchRecord: () => Promise<Item | null | undefined>,
  apply?: (record: Item) => unknown,
) {
  /** The last to arrive, which a failed load leaves; undefined until then. */
  const record = shallowRef<Item>()
  const state = ref<LoadState>('loading')
  const latest = useLatest()

  async function fetchAndApply(isCurrent: () => boolean): Promise<LoadState> {
    const found = await fetchRecord()
    if (!found) return 'empty'
    if (isCurrent()) {
      record.value = found
      await apply?.(found)
    }
    return 'ready'
  }

  async function load() {
    const isCurrent = latest.take()
    state.value = 'loading'
    const loaded = await attempt(fetchAndApply(isCurrent))
    if (isCurrent()) state.value = loaded.value ?? 'failed'
  }

  return { record, state, load }
}
