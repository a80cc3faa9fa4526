import { useFirstFailure } from '@/composables/useFirstFailure'
import type { Check } from '@/domain/checks'
import type { DraftNotes } from '@/domain/handover/draftNotes'
import type { Payment } from '@/domain/handover/types'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'

/** Holds back a total that the app has changed by itself: the first submit leads to it, and the next one sends it. */
export function useSeenTotal(notes: DraftNotes) {
  const findFailure = useFirstFailure()
  const isSeen: Check<Payment> = {
    fails: ({ totalMoney }) => notes.isTotalUnseen && notes.earlierTotal !== totalMoney,
    text: () => tr('金额已变化，请确认后重新提交'),
    anchor: 'totalMoney',
  }

  return function hasSeenTotal(form: Payment): boolean {
    const failure = findFailure([isSeen], () => form)
    if (failure) showToast(failure.text, { mask: true, duration: 3000 })
    notes.isTotalUnseen = false
    return !failure
  }
}
