import type { Tenant } from '../core/collection.ts'
import { refuse } from '../core/reply.ts'
import { push, type Device } from './devices.ts'
import { findMember, SYSTEM, type Conversation, type Message, type TypeName } from './records.ts'
import { messageRow } from './rows.ts'
import { conversations, isMentioned, messages, seatOf } from './tables.ts'

export const SENT_TYPES: TypeName[] = ['text', 'image', 'location', 'order', 'voice', 'file', 'video']

type Draft = Pick<Message, 'fromUserId' | 'type' | 'content'> &
  Partial<Pick<Message, 'extraData' | 'clientMsgId'>>

/** A message as one user gets it, live or in a replay. */
const entryFor = (tenant: Tenant, message: Message, userId: number) => ({
  conversationId: message.conversationId,
  message: messageRow(tenant, message),
  ...(message.fromUserId === userId && { syncMode: 'self_sync' }),
})

/** Adds a message to the history and tells nobody. Its time is later than every other's. */
export function storeMessage(tenant: Tenant, conversation: Conversation, draft: Draft): Message {
  const table = messages(tenant)
  const message = table.insert({
    conversationId: conversation.id,
    clientMsgId: '',
    extraData: null,
    ...draft,
    sendTimeMs: Math.max(Date.now(), (table.rows.at(-1)?.sendTimeMs ?? 0) + 1),
    recallTimeMs: null,
  })
  for (const member of conversation.members) {
    member.isHidden = false
    if (isMentioned(message, member.userId)) member.pendingMentions.push(message.id)
  }
  return message
}

/** Stores a message and hands it to every device of every member, its sender's too. */
export function deliver(tenant: Tenant, conversation: Conversation, draft: Draft): Message {
  const message = storeMessage(tenant, conversation, draft)
  for (const { userId, undelivered } of conversation.members) {
    undelivered.push(message.id)
    push(tenant, userId, { type: 'message', ...entryFor(tenant, message, userId) })
  }
  return message
}

export function announce(tenant: Tenant, conversation: Conversation, content: string, eventType: string) {
  const extraData = JSON.stringify({ eventType })
  deliver(tenant, conversation, { fromUserId: SYSTEM, type: 'system', content, extraData })
}

function readExtraData(value: unknown): string | null {
  if (value == null || value === '') return null
  try {
    if (typeof value === 'string' && JSON.parse(value).constructor === Object) return value
  } catch {
    // Refused below, like any other value that is not the text of a record.
  }
  return refuse('扩展数据格式不正确')
}

/** A member's message, from a frame or a posted body. One whose client id is known is not stored again. */
export function acceptMessage(tenant: Tenant, userId: number, body: Record<string, unknown>) {
  const { conversation } = seatOf(tenant, userId, body.conversationId)
  const type = SENT_TYPES.find((known) => known === body.type) ?? refuse('不支持的消息类型')
  const { content } = body
  if (typeof content !== 'string' || !content.trim()) refuse('消息内容不能为空')

  const clientMsgId = typeof body.clientMsgId === 'string' ? body.clientMsgId : ''
  const isRepeat = (known: Message) => known.clientMsgId === clientMsgId && known.fromUserId === userId
  const draft = { fromUserId: userId, type, content, clientMsgId, extraData: readExtraData(body.extraData) }
  return (clientMsgId && messages(tenant).rows.find(isRepeat)) || deliver(tenant, conversation, draft)
}

export function acknowledge({ tenant, userId }: Device, messageId: unknown) {
  const message = messages(tenant).find(messageId)
  const member = message && findMember(conversations(tenant).require(message.conversationId), userId)
  if (member) member.undelivered = member.undelivered.filter((id) => id !== message.id)
}

/** The app does not acknowledge a replay, so it counts as delivered once it is sent. */
export function replayMissed(device: Device) {
  const { tenant, userId } = device
  const missed = new Set(
    conversations(tenant).rows.flatMap((one) => findMember(one, userId)?.undelivered.splice(0) ?? []),
  )
  const data = messages(tenant)
    .rows.filter(({ id, recallTimeMs }) => missed.has(id) && !recallTimeMs)
    .map((message) => entryFor(tenant, message, userId))
  if (data.length > 0) device.send({ type: 'offline_messages', data })
}
