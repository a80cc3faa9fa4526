import type { FormRecord } from '@/domain/form/record'
import { toText } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { hasSameContent } from '@/utils/asSeen'
import { attempt } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'

type Status = FormRecord['status']

/**
 * An edit sends its record whole, and would take back what somebody else has decided or changed since it was opened.
 * Gives the check to make before sending. It resolves the record as the server has it by now, if the status and the
 * `fields` are still those that were opened; else it tells the user and rejects.
 */
export function useUnchanged(fetchRecord: () => Promise<FormRecord | null | undefined>, fields: string[]) {
  /** An edit without an answer may have been stored all the same, in whichever shape the server gives it. */
  let sent: { status: Status } | undefined

  const contentOf = (record: object | null | undefined) =>
    Object.fromEntries(
      Object.entries(record ?? {}).filter(([name]) => name !== 'status' && fields.includes(name)),
    )

  async function refusalOf(current: FormRecord | null | undefined, opened: FormRecord) {
    if (!current) return tr('无法确认记录的状态，修改未提交，请稍后重试')
    const isKnown = [opened, sent ?? opened].some(({ status }) => toText(status) === toText(current.status))
    if (!isKnown) return tr('记录已被审核，修改未提交。请重新打开后再修改')
    const readAgain = async () => contentOf(await fetchRecord())
    const isSame = !!sent || (await hasSameContent(contentOf(opened), contentOf(current), readAgain))
    return isSame ? '' : tr('记录已被更新，修改未提交。请重新打开后再修改')
  }

  return async function assertUnchanged(opened: FormRecord, next: Status): Promise<FormRecord> {
    const isSameSession = noteSession()
    const { value: current } = await attempt(fetchRecord())
    const refusal = await refusalOf(current, opened)
    if (current && !refusal) {
      sent = { status: next }
      return current
    }
    if (isSameSession()) showToast(refusal, { mask: true, duration: 3000 })
    throw new Error('The record may have changed since it was opened')
  }
}
