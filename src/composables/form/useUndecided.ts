import type { FormRecord } from '@/domain/form/record'
import { toText } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { attempt } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'

type Status = FormRecord['status']

/**
 * An edit carries the status that follows from the one it was opened with, and would take back a decision made since.
 * Gives the check that rejects, with a word to the user, unless the record still stands as it was opened; it then
 * resolves the record as it is by now.
 */
export function useUndecided(fetchRecord: () => Promise<FormRecord | null | undefined>) {
  /** An edit without an answer may have been stored all the same. */
  let sent: Status

  return async function assertUndecided(loaded: Status, next: Status) {
    const isSameSession = noteSession()
    const { value: record } = await attempt(fetchRecord())
    const isKnown = [loaded, sent ?? loaded].map(toText).includes(toText(record?.status))
    if (record && isKnown) {
      sent = next
      return record
    }
    const text = record
      ? tr('记录已被审核，修改未提交。请重新打开后再修改')
      : tr('无法确认记录的状态，修改未提交，请稍后重试')
    if (isSameSession()) showToast(text, { mask: true, duration: 3000 })
    throw new Error('The stored status could not be confirmed')
  }
}
