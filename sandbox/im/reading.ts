/*
 * Moves a member's `readUpTo` mark and pushes frames to the people whose messages were read. Both
 * paths look up the reader's seat first, which refuses anyone outside the conversation, then
 * change the member record in place, then push.
 */
import type { Tenant } from '../core/collection.ts'
import { push } from './devices.ts'
import { nameOf } from './people.ts'
import { readCountOf } from './rows.ts'
import { messagesOf, seatOf, visibleMessage } from './tables.ts'

/** Reads one message, and with it all before it. */
export function readMessage(tenant: Tenant, userId: number, messageId: unknown) {
  const { message, member } = visibleMessage(tenant, userId, messageId)
  // A late read of an older message must not move the mark back: at 3005, reading 3002 leaves
  // 3005.
  member.readUpTo = Math.max(member.readUpTo, message.id)
  const frame = { type: 'read', conversationId: message.conversationId, messageId: message.id }
  if (message.fromUserId !== userId) push(tenant, message.fromUserId, frame)
}

/** Reads a whole conversation and tells everybody whose messages were new to the reader. */
export function readConversation(tenant: Tenant, readerId: number, conversationId: unknown) {
  const { conversation, member } = seatOf(tenant, readerId, conversationId)
  const history = messagesOf(tenant, conversation.id)
  // Taken before the assign below overwrites it, as it separates new messages from old.
  const fromMessageId = member.readUpTo
  const toMessageId = history.at(-1)?.id ?? 0
  Object.assign(member, { readUpTo: toMessageId, isMarkedUnread: false })

  for (const { userId } of conversation.members) {
    // Their newest message above the old mark. The reader's mark has already moved, so the
    // receipt's `readCount` includes the reader.
    const theirs = history.filter(({ id, fromUserId }) => fromUserId === userId && id > fromMessageId).at(-1)
    if (!theirs || userId === readerId) continue
    push(tenant, userId, { type: 'batch_read', conversationId: conversation.id, fromMessageId, toMessageId })
    push(tenant, userId, {
      type: 'read_receipt',
      conversationId: conversation.id,
      readByUserId: readerId,
      readByUserName: nameOf(tenant, readerId),
      readCount: readCountOf(conversation, theirs),
      totalCount: conversation.members.length - 1,
      lastReadMessageId: toMessageId,
    })
  }
}
