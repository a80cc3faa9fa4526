import { normalizeAttachmentList, validateAttachmentList } from '@/domain/files/jianjishuAttachments'
import { isSame } from '@/domain/sameContent'
import { tr } from '@/locales'
import type { AccidentForm } from './accident'

type Estimated = Pick<AccidentForm, 'needJianJiShu' | 'jianJiShuPhoto'>

export const estimateOf = (record: Estimated) => normalizeAttachmentList(record.jianJiShuPhoto)

/** The first estimate comes with a follow-up note; a later one replaces it in a dialog of its own. */
export const awaitsEstimate = (record: Estimated) => !!record.needJianJiShu && estimateOf(record).length === 0

/** Why a new estimate may not be sent; empty when it may. */
export const estimateRefusal = (record: Estimated, estimate: string[]) =>
  validateAttachmentList(estimate) || (isSame(estimateOf(record), estimate) ? tr('见积书未发生变化') : '')

/** Why a note may not be sent; empty when it may. `estimate` is null when none is asked for. */
export function noteRefusal(text: string, estimate: string[] | null) {
  if (!estimate) return text ? '' : tr('请输入后续动态内容')
  if (!text && estimate.length === 0) return tr('请输入后续动态内容或上传见积书')
  return validateAttachmentList(estimate)
}
