/*
 * Serves the message history, pending mentions, sending, reading, recall and translation over
 * HTTP. Routes under a conversation start from the caller's seat in it, while recall and
 * translation start from a message visible to the caller. Sending and reading use the same
 * functions as the socket frames, so both ways in follow the same rules.
 */
import type { Api } from '../core/api.ts'
import { ok, refuse } from '../core/reply.ts'
import { CHAT, seatIn } from './access.ts'
import { acceptMessage } from './delivery.ts'
import { push } from './devices.ts'
import { readMessage } from './reading.ts'
import { messageRow } from './rows.ts'
import { messagesOf, visibleMessage } from './tables.ts'
import { translate } from './translation.ts'

const RECALL_WINDOW = 120_000

export function messageRoutes(api: Api) {
  api.get('/im/conversations/:id/messages', CHAT, (call) => {
    const { tenant, query } = call
    // Without a usable cursor every id is smaller than Infinity, so the newest page is returned.
    const before = Number(query.lastMessageId) || Infinity
    const older = messagesOf(tenant, seatIn(call).conversation.id).filter(({ id }) => id < before)
    // Takes the end of the older messages. With ids 1 to 250 the first page is 151 to 250, and the
    // cursor 151 then gives 51 to 150. The total counts all messages before the cursor, not the
    // whole chat.
    const list = older.slice(-(Number(query.pageSize) || 100)).map((message) => messageRow(tenant, message))
    return ok({ list, total: older.length })
  })

  api.get('/im/conversations/:id/mentions/pending', CHAT, (call) =>
    ok(seatIn(call).member.pendingMentions.map((messageId) => ({ messageId }))),
  )

  api.post('/im/conversations/:id/mentions/read', CHAT, (call) => {
    const { member } = seatIn(call)
    // Accepts one id or several, and converts them because includes would not match "7" with 7.
    const read = [call.body.messageIds].flat().map(Number)
    member.pendingMentions = member.pendingMentions.filter((id) => !read.includes(id))
    return ok()
  })

  api.post('/im/messages', CHAT, ({ tenant, user, body }) =>
    ok(messageRow(tenant, acceptMessage(tenant, user.id, body))),
  )

  api.post('/im/messages/:id/read', CHAT, ({ tenant, user, params }) => {
    readMessage(tenant, user.id, params.id)
    return ok()
  })

  api.post('/im/messages/:id/recall', CHAT, ({ tenant, user, params }) => {
    const { message, conversation } = visibleMessage(tenant, user.id, params.id)
    if (message.fromUserId !== user.id) refuse('只能撤回自己的消息')
    if (Date.now() - message.sendTimeMs > RECALL_WINDOW) refuse('已超过可撤回的时间')
    // A repeated recall keeps the time of the first.
    message.recallTimeMs ??= Date.now()
    const frame = { type: 'recall', conversationId: conversation.id, messageId: message.id }
    for (const member of conversation.members) {
      // A recalled message must not stay behind as a mention still to be read.
      member.pendingMentions = member.pendingMentions.filter((id) => id !== message.id)
      // No device is excepted, so the caller's own screens learn of the recall as well.
      push(tenant, member.userId, { ...frame, recallUserName: user.nickname })
    }
    return ok()
  })

  api.post('/im/messages/:id/translate', CHAT, ({ tenant, user, params, body }) => {
    const { message } = visibleMessage(tenant, user.id, params.id)
    if (message.type !== 'text' || message.recallTimeMs) refuse('该消息不支持翻译')
    return ok(translate(message.content, String(body.targetLang)))
  })
}
