import { ref, shallowRef } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { mergeStep, type Step } from '@/domain/merge'
import { isSame } from '@/domain/sameContent'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { attempt } from '@/utils/attempt'
import { quietly, type CallOptions } from '@/utils/request'

export type LoadState = 'loading' | 'ready' | 'empty' | 'failed'

/** Loads one record, or the figures of one read. Of overlapping loads only the latest counts. */
export function useRecordLoad<Item extends object>(
  fetchRecord: (options?: CallOptions) => Promise<Item | null | undefined>,
  apply?: (record: Item, before?: Item) => unknown,
) {
  /** The last to arrive, which a failed load leaves; undefined until then, and when there is none. */
  const record = shallowRef<Item>()
  const state = ref<LoadState>('loading')
  const latest = useLatest()

  async function show(found?: Item | null): Promise<LoadState> {
    const before = record.value
    record.value = found ?? undefined
    if (!found) return 'empty'
    await apply?.(found, before)
    return 'ready'
  }

  async function load() {
    const isCurrent = latest.take()
    state.value = 'loading'
    const loaded = await attempt(fetchRecord().then((found) => (isCurrent() ? show(found) : 'loading')))
    if (isCurrent()) state.value = loaded.value ?? 'failed'
  }

  /**
   * For `onSeenAgain`: nothing changes before the reply has come, nor when it fails or tells nothing new. Whoever decides
   * on the record has read it before, so he is told when something has moved on which that rests.
   */
  async function readAgain(mayShow: () => boolean, restsOn: Step<object>['restsOn'] = []) {
    if (state.value === 'loading') return false
    const isCurrent = latest.take()
    const seen = record.value
    const { ok, value: found } = await attempt(fetchRecord(quietly))
    if (!ok || !isCurrent() || record.value !== seen || !mayShow()) return false
    state.value = found && isSame(seen, found) ? 'ready' : await show(found)
    if (seen && found && mergeStep({ opened: seen, restsOn }, found).moved.length > 0)
      showToast(tr('记录已有变化，请核对最新内容'), { mask: true, duration: 3000 })
    return true
  }

  return { record, state, load, readAgain }
}
