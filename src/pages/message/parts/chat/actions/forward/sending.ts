import { sendMessage } from '@/api/im'
import { getForwardReport } from '@/domain/im/actions/forwarding'
import { buildForwardMessagePayload, type MessagePayload } from '@/domain/im/kinds'
import type { ImMessage } from '@/domain/im/message'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { attempt } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'
import { errorText } from '@/utils/request'

/** Stops at the first failure, so that no conversation gets a later message without an earlier one. */
async function sendInOrder(conversationId: Id, payloads: MessagePayload[]) {
  for (const payload of payloads) await sendMessage({ conversationId, ...payload })
}

/** One request at a time. It goes on when the user leaves the chat, but not beyond their sign-in. */
export async function forwardTo(targetIds: readonly Id[], messages: readonly ImMessage[]) {
  const payloads = messages.flatMap((message) => buildForwardMessagePayload(message) ?? [])
  if (payloads.length === 0) return showToast(tr('所选消息暂不支持转发'))

  const isSameSession = noteSession()
  let done = 0
  await withLoading(tr('转发中...'), async () => {
    for (const id of targetIds) {
      if (!isSameSession()) return
      const sent = await attempt(sendInOrder(id, payloads))
      if (sent.ok) done++
      else console.warn('[chat] 转发到会话失败', id, errorText(sent.error))
    }
  })
  if (!isSameSession()) return
  const failed = targetIds.length - done
  showToast(getForwardReport({ sent: payloads.length, done, failed }), {
    icon: failed ? undefined : 'success',
  })
}
