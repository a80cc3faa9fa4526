import { useIsOpen } from '@/composables/useIsOpen'
import { FormStatus } from '@/domain/form/record'
import type { PickUpForm } from '@/domain/handover/types'
import { findUnfiled } from '@/domain/handover/unfiled'
import { isRecord } from '@/domain/values'
import { tr } from '@/locales'
import { showModal } from '@/platform/feedback'
import { cache } from '@/utils/cache'
import { dropUnsent, findUnsent } from '@/utils/upload/unsentFiles'

export const pickUpDraftKey = (orderId: string) => `get_car-${orderId}`

/** Offers a stored record what the draft of its order still holds. */
export function useUnfiledDraft(form: PickUpForm) {
  const isOpen = useIsOpen()
  const key = () => pickUpDraftKey(form.orderId ?? '')
  let isAdded = false

  function drop() {
    cache.remove(key())
    dropUnsent(key())
  }

  async function offerDraft() {
    const draft = cache.get(key())
    // Beside a reversed record the draft is that of the order's next one.
    if (!isOpen() || !isRecord(draft) || form.status === FormStatus.reversed) return
    const hasUnsentPhotos = findUnsent(key()).some(({ taken }) => taken)
    const unfiled = findUnfiled(draft as unknown as PickUpForm, form, hasUnsentPhotos)
    if (!unfiled) return drop()
    const hasAdditions = Object.keys(unfiled.additions).length > 0
    const buttons = hasAdditions
      ? { confirmText: tr('添加'), cancelText: tr('不添加') }
      : { showCancel: false }
    const content = unfiled.contents.join('\n').trim()
    if (!(await showModal({ title: tr('此订单已有取车记录'), content, ...buttons }))) return
    Object.assign(form, unfiled.additions)
    isAdded = true
  }

  /** For when the record has been saved: until then the draft alone holds what was added. */
  const dropDraft = () => void (isAdded && drop())

  return { offerDraft, dropDraft }
}
