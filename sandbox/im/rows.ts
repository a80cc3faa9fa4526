/*
 * Turns stored messages and conversations into the plain rows that go out to clients, with flags
 * as 0 or 1 and times both as text and in milliseconds. Nothing is changed here: unread counts,
 * read counts and titles are worked out afresh from the message history and the members'
 * `readUpTo` marks. A conversation row depends on the member it is made for, so it can't be shared
 * between viewers.
 */
import type { Tenant } from '../core/collection.ts'
import { timeText } from '../core/time.ts'
import { findOrder } from '../orders/lifecycle.ts'
import { findPerson, nameOf } from './people.ts'
import {
  DIRECT,
  groupTags,
  MessageType,
  SUPPORT,
  type Conversation,
  type Member,
  type Message,
} from './records.ts'
import { conversations, messagesOf } from './tables.ts'

/**
 * Compares marks instead of recording single reads: a member at 3005 counts for 3004 too. The
 * sender is left out, so a message from a member reaches at most `members.length - 1`.
 */
export const readCountOf = ({ members }: Conversation, { id, fromUserId }: Message) =>
  members.filter(({ userId, readUpTo }) => userId !== fromUserId && readUpTo >= id).length

export function messageRow(tenant: Tenant, message: Message) {
  const { id, type, sendTimeMs, recallTimeMs, ...fields } = message
  // Where no person is found, the row falls back to the name 系统, an empty avatar and type 0.
  const sender = findPerson(tenant, message.fromUserId)
  return {
    ...fields,
    messageId: id,
    messageType: MessageType[type],
    fromNickName: sender?.nickName ?? '系统',
    fromAvatar: sender?.avatar ?? '',
    senderType: sender?.memberType ?? 0,
    sendTime: timeText(sendTimeMs),
    sendTimeMs,
    isRecalled: recallTimeMs ? 1 : 0,
    recallTime: recallTimeMs && timeText(recallTimeMs),
    recallTimeMs,
    readCount: readCountOf(conversations(tenant).require(message.conversationId), message),
  }
}

/**
 * Without a message the fields are null, but the recalled flag is still 0.
 */
export const lastMessageFields = (last?: Message) => ({
  lastMessageContent: last?.content ?? null,
  lastMessageType: last ? MessageType[last.type] : null,
  lastMessageTime: last ? timeText(last.sendTimeMs) : null,
  lastMessageTimeMs: last?.sendTimeMs ?? null,
  lastMessageRecalled: last?.recallTimeMs ? 1 : 0,
})

function titleOf(tenant: Tenant, { type, name, orderId, members }: Conversation, viewerId: number) {
  // A group shows its stored name to everybody; a direct conversation is titled after the other
  // side, so its two members see different titles.
  if (type !== DIRECT) return { conversationName: name, conversationAvatar: '' }
  // A support conversation nobody has claimed has no other side, so the viewer's own id stands in.
  const other = findPerson(tenant, members.find(({ userId }) => userId !== viewerId)?.userId ?? viewerId)
  const label = orderId.startsWith(SUPPORT) ? `（客服：${nameOf(tenant, viewerId)}）` : ''
  return { conversationName: `${other?.nickName ?? ''}${label}`, conversationAvatar: other?.avatar ?? '' }
}

function orderInfoOf(tenant: Tenant, orderNo: string) {
  const order = findOrder(tenant, orderNo)
  if (!order) return null
  // Picks fields by name, so that one added to orders later stays out of the row until it is
  // listed here.
  const { orderId, status, getAddress, startTime, returnAddress, endTime, orderNotes, onSiteNotes } = order
  return { orderId, status, getAddress, startTime, returnAddress, endTime, orderNotes, onSiteNotes }
}

/** A conversation as one of its members sees it. */
export function conversationRow(tenant: Tenant, conversation: Conversation, member: Member) {
  const history = messagesOf(tenant, conversation.id)
  // The viewer's own messages never count. With the mark at 6248, messages 6249 and 6250 from
  // others give 2, or 1 if the viewer wrote one of them.
  const unread = history.filter(({ id, fromUserId }) => id > member.readUpTo && fromUserId !== member.userId)
  const tag = groupTags.find(({ id }) => id === conversation.customerTag)
  // The manual unread mark shows only when nothing is unread: 0 becomes 1, while 3 stays 3.
  // `pendingMentions` has to be kept oldest first, since its ends are given as earliest and
  // latest.
  return {
    conversationId: conversation.id,
    conversationType: conversation.type,
    ...titleOf(tenant, conversation, member.userId),
    memberIds: conversation.members.map(({ userId }) => userId),
    unreadCount: unread.length || Number(member.isMarkedUnread),
    ...lastMessageFields(history.at(-1)),
    createTimeMs: conversation.createTimeMs,
    orderId: conversation.orderId || null,
    orderInfo: orderInfoOf(tenant, conversation.orderId),
    customerTag: conversation.customerTag,
    customerTagName: tag?.tagName ?? null,
    customerTagCode: tag?.tagCode ?? null,
    isMuted: Number(member.isMuted),
    isFolded: Number(member.isFolded),
    isMarked: Number(member.isMarked),
    isPinned: Number(member.isPinned),
    hasPendingMention: member.pendingMentions.length > 0,
    pendingMentionCount: member.pendingMentions.length,
    latestMentionMessageId: member.pendingMentions.at(-1) ?? null,
    earliestPendingMentionMessageId: member.pendingMentions[0] ?? null,
  }
}
