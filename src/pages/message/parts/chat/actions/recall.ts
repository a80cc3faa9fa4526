import * as api from '@/api/im'
import { hasServerId, type ImMessage } from '@/domain/im/message'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { useImStore } from '@/store/modules/im'
import { attempt } from '@/utils/attempt'
import { guard } from '@/utils/permission'

/** The server decides whether there is still time, and tells the other members. */
export async function recallMessage(chatId: Id, message: ImMessage) {
  if (!guard('message.recall')) return
  if (!hasServerId(message)) return showToast(tr('消息发送中，请稍后再试'))
  const recalled = await attempt(api.recallMessage(message.id))
  if (!recalled.ok)
    return showToast((recalled.error instanceof Error && recalled.error.message) || tr('撤回失败'))
  useImStore().patchMessage(chatId, message.id, { isRecalled: true })
  showToast(tr('已撤回'), { icon: 'success' })
}
