/*
 * Holds the messages and conversations of each tenant, fills them from the seed scripts and offers
 * the lookups that guard access to them. Seeding conversations reads the messages, so messages
 * must not depend on conversations in turn. `seatOf` is the membership check, and `visibleMessage`
 * builds on it, so a message is open to whoever has a seat in its conversation.
 */
import { defineCollection, type Tenant } from '../core/collection.ts'
import { refuse } from '../core/reply.ts'
import { nameOf } from './people.ts'
import { findMember, type Conversation, type Message } from './records.ts'
import { scripts, type Script } from './seedChats.ts'
import type { Line } from './seedLines.ts'

const MINUTE = 60_000

/** Each seeded conversation has a thousand ids of its own. */
const messageId = (script: Script, index: number) => script.id * 1000 + index + 1

/**
 * Ids are compared as numbers, so "12" names user 12. Senders are never mentioned by their own
 * message, even when it mentions everybody.
 */
export function isMentioned({ extraData, fromUserId }: Message, userId: number): boolean {
  const extra: { mentionAll?: boolean; mentions?: { userId: unknown }[] } = JSON.parse(extraData ?? '{}')
  const isNamed =
    Array.isArray(extra.mentions) && extra.mentions.some((one) => Number(one?.userId) === userId)
  return fromUserId !== userId && (extra.mentionAll === true || isNamed)
}

function seedMessage(tenant: Tenant, script: Script, line: Line, index: number): Message {
  // A first line has nothing before it, so its `isReply` would have no effect.
  const quoted = line.isReply ? script.lines[index - 1] : undefined
  const reply = quoted && {
    messageId: messageId(script, index - 1),
    senderId: quoted.from,
    senderName: nameOf(tenant, quoted.from),
    type: quoted.type,
    preview: quoted.type === 'image' ? '[图片]' : quoted.content,
  }
  const extra = reply ? { reply } : line.extra
  // Lines lie two minutes apart, counted back from the last: with three lines and `minutesAgo` 35
  // they are 39, 37 and 35 minutes old.
  const sendTimeMs = Date.now() - (script.minutesAgo + (script.lines.length - 1 - index) * 2) * MINUTE
  return {
    id: messageId(script, index),
    conversationId: script.id,
    clientMsgId: '',
    type: line.type,
    content: line.content,
    extraData: extra ? JSON.stringify(extra) : null,
    fromUserId: line.from,
    sendTimeMs,
    recallTimeMs: line.isRecalled ? sendTimeMs + MINUTE / 2 : null,
  }
}

export const messages = defineCollection<Message>('messages', (tenant) =>
  scripts(tenant).flatMap((script) =>
    script.lines.map((line, index) => seedMessage(tenant, script, line, index)),
  ),
)

/** Oldest first. */
export const messagesOf = (tenant: Tenant, conversationId: number) =>
  messages(tenant).rows.filter((message) => message.conversationId === conversationId)

export const conversations = defineCollection<Conversation>('conversations', (tenant) =>
  scripts(tenant).map(({ lines, minutesAgo, particulars, ...conversation }) => {
    const history = messagesOf(tenant, conversation.id)
    const members = conversation.members.map((member) => {
      const { unread = 0, ...own } = particulars?.[member.userId] ?? {}
      // Steps back over the unread lines: of 250 messages in chat 6 with 2 unread, `at(-3)` gives
      // 6248. When all are unread there is none, and the mark is 0.
      const readUpTo = history.at(-1 - unread)?.id ?? 0
      // Independent of the read mark: message 6020 is pending even for those who have read far
      // beyond it.
      const pendingMentions = history.filter((one) => isMentioned(one, member.userId)).map(({ id }) => id)
      // Later spreads win: `own` replaces the defaults of `newMember`, and the two computed fields
      // replace both.
      return { ...member, ...own, readUpTo, pendingMentions }
    })
    return { ...conversation, members, createTimeMs: history[0]?.sendTimeMs ?? Date.now() }
  }),
)

/** A conversation and the user's place in it; refuses everybody else. */
export function seatOf(tenant: Tenant, userId: number, conversationId: unknown) {
  // An unknown conversation and a missing seat are refused differently; the latter with 403.
  const conversation = conversations(tenant).find(conversationId) ?? refuse('会话不存在')
  const member = findMember(conversation, userId) ?? refuse('您不是该会话的成员', 403)
  return { conversation, member }
}

/** A message that the user may see, with their place in its conversation. */
export function visibleMessage(tenant: Tenant, userId: number, id: unknown) {
  const message = messages(tenant).find(id) ?? refuse('消息不存在')
  return { message, ...seatOf(tenant, userId, message.conversationId) }
}
