import { sendMessage } from '@/api/im'
import { getForwardReport } from '@/domain/im/actions/forwarding'
import { newClientMsgId } from '@/domain/im/frames'
import { buildForwardMessagePayload } from '@/domain/im/kinds'
import type { ImMessage } from '@/domain/im/message'
import { numberOf } from '@/domain/im/wire'
import { toRecord, type Id } from '@/domain/values'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { useUserStore } from '@/store/modules/user'
import { attempt } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'
import { errorText } from '@/utils/request'

/** By user and conversation, the client ids of a forward that has failed: the server drops what it did get of it. */
const failed = new Map<string, Map<string, string>>()

/** Stops at the first failure, so that no conversation gets a later message without an earlier one. */
async function sendInOrder(conversationId: Id, messages: readonly ImMessage[]): Promise<void> {
  const { userId } = useUserStore()
  const place = `${userId} ${conversationId}`
  const ids = failed.get(place) ?? new Map<string, string>()
  failed.set(place, ids)
  for (const message of messages) {
    const payload = buildForwardMessagePayload(message)
    if (!payload) continue
    const clientMsgId = ids.get(message.key) ?? newClientMsgId(userId, Date.now())
    ids.set(message.key, clientMsgId)
    const { data } = await sendMessage({ conversationId, clientMsgId, ...payload })
    if (!numberOf(toRecord(data).isRecalled)) continue
    // It had arrived, and was recalled since: this one is to arrive again.
    ids.delete(message.key)
    return sendInOrder(conversationId, messages)
  }
  failed.delete(place)
}

/** One request at a time. It goes on when the user leaves the chat, but not beyond their sign-in. */
export async function forwardTo(targetIds: readonly Id[], messages: readonly ImMessage[]) {
  const count = messages.filter(buildForwardMessagePayload).length
  if (count === 0) return showToast(tr('所选消息暂不支持转发'))

  const isSameSession = noteSession()
  let done = 0
  await withLoading(tr('转发中...'), async () => {
    for (const id of targetIds) {
      if (!isSameSession()) return
      const sent = await attempt(sendInOrder(id, messages))
      if (sent.ok) done++
      else console.warn('[chat] 转发到会话失败', id, errorText(sent.error))
    }
  })
  if (!isSameSession()) return
  const missed = targetIds.length - done
  showToast(getForwardReport({ sent: count, done, failed: missed }), {
    icon: missed ? undefined : 'success',
  })
}
