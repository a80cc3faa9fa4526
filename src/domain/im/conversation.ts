import { isBlank, isRecord, toArray, type Id } from '@/domain/values'
import { tr } from '@/locales'
import { isMessageMentioningMe, messageTypeName, type ImMessage } from './message'
import { buildMessagePreview } from './previews'
import { buildTimeValue, formatRelativeTime } from './times'
import { idOf, isIdAtMost, numberOf, textOf } from './wire'

/** The summary of the order that a conversation belongs to. */
export interface ImOrderInfo extends Record<string, unknown> {
  status?: number | string
  getAddress?: string
  returnAddress?: string
  startTime?: string
  endTime?: string
}

/** 1 when set; some replies say "1" or true. */
type Flag = number | string | boolean | null

/** A conversation as the server sends it. */
export interface ImConversationRow extends Record<string, unknown> {
  conversationId?: Id
  /** 1 is a direct conversation, anything else a group. */
  conversationType?: number
  conversationName?: string | null
  conversationAvatar?: string | null
  memberIds?: Id[]
  unreadCount?: number | string
  orderId?: string | null
  orderInfo?: ImOrderInfo | null
  customerTag?: Id | null
  customerTagName?: string | null
  customerTagCode?: string | null
  isMuted?: Flag
  isFolded?: Flag
  isMarked?: Flag
  isPinned?: Flag
}

/** The newest message that the server had when it counted, as far as its row names it. */
export interface CountedUpTo {
  timeMs: number
  content: string
}

/** Like a message, it is replaced and never changed in place. */
export type ImConversation = Readonly<{
  id: Id
  type: 'direct' | 'group'
  name: string
  avatar: string
  members: Id[]
  /** `last` and `time` are ready-made Chinese texts. Screens build translated ones from the `lastMessage…` fields. */
  last: string
  time: string
  lastMessageType: string
  lastMessageContent: string
  lastMessageRecalled: boolean
  lastMessageTime: string | null
  lastMessageTimeMs: number | null
  unread: number
  /** Always the same as `unread`. */
  unreadCount: number
  /** What the server's row counted. The messages after it were added here. */
  countedUpTo: CountedUpTo
  orderId: string
  orderInfo: ImOrderInfo | null
  customerTag: number | null
  customerTagName: string
  customerTagCode: string
  isMuted: boolean
  isFolded: boolean
  isMarked: boolean
  isPinned: boolean
  hasPendingMention: boolean
  pendingMentionCount: number
  latestMentionMessageId: Id | null
  earliestPendingMentionMessageId: Id | null
}>

/** Turns "王五（客服：李四）" into "王五". */
export const stripSupportAgentLabel = (name: string) =>
  name.replace(/\s*[(（]客服[:：][^)）]*[)）]\s*/g, '').trim()

const isOn = (flag: unknown) => flag === true || flag === 1 || flag === '1'

/** Such a conversation adds nothing to the unread total. Takes a record or a raw row. */
export const isMutedOrFolded = (conversation?: { isMuted?: unknown; isFolded?: unknown } | null) =>
  isOn(conversation?.isMuted) || isOn(conversation?.isFolded)

export const rowUnreadCount = (row: ImConversationRow) => Math.max(numberOf(row.unreadCount ?? row.unread), 0)

export const conversationIdText = (row: ImConversationRow) => textOf(row.conversationId ?? row.id)

export const conversationTypeOf = (row: ImConversationRow) =>
  row.conversationType === 1 ? 'direct' : 'group'

export const unreadFields = (unread: number) => ({ unread, unreadCount: unread })

export const countedUpTo = (row: ImConversationRow): CountedUpTo => ({
  timeMs: buildTimeValue(row.lastMessageTimeMs, row.lastMessageTime).timestamp ?? 0,
  content: textOf(row.lastMessageContent),
})

/**
 * Whether the server had counted a message that arrives only now. `held` are its conversation's messages: two can
 * have one time, and then the id of the one that the server named decides.
 */
export function isCounted(message: ImMessage, counted: CountedUpTo | undefined, held: readonly ImMessage[]) {
  if (!counted) return false
  const last = held.find((one) => one.sendTimeMs === counted.timeMs && one.text === counted.content)
  return last ? isIdAtMost(message.id, last.id) : (message.sendTimeMs ?? Infinity) <= counted.timeMs
}

/** What there is to count in a conversation, and whether the total counts it. */
const countFields = (row: ImConversationRow) => ({
  ...unreadFields(rowUnreadCount(row)),
  countedUpTo: countedUpTo(row),
  isMuted: row.isMuted === 1,
  isFolded: row.isFolded === 1,
  hasPendingMention: Boolean(row.hasPendingMention),
  pendingMentionCount: numberOf(row.pendingMentionCount),
  latestMentionMessageId: idOf(row.latestMentionMessageId),
  earliestPendingMentionMessageId: idOf(row.earliestPendingMentionMessageId),
})

const COUNTS = ['unread', 'isMuted', 'isFolded', 'hasPendingMention', 'pendingMentionCount'] as const

export const hasSameCounts = (one: ImConversation, other: ImConversation) =>
  COUNTS.every((field) => one[field] === other[field])

/** Takes over what a newer row of the server counts. Gives back the very conversation when that is the same. */
export function withCountsOf(row: ImConversationRow, known: ImConversation): ImConversation {
  const counted = { ...known, ...countFields(row) }
  const [{ timeMs, content }, before] = [counted.countedUpTo, known.countedUpTo]
  const isSame = timeMs === before.timeMs && content === before.content && hasSameCounts(counted, known)
  return isSame ? known : counted
}

function lastMessageTypeOf(row: ImConversationRow): string {
  const type = row.lastMessageType ?? row.lastMessageTypeEnum ?? row.lastMessageTypeValue
  return typeof type === 'number' ? (messageTypeName(type) ?? 'text') : textOf(type)
}

/** @public */
export function buildConversationPreview(row?: ImConversationRow | null): string {
  if (!row) return ''
  if (row.lastMessageRecalled) return '撤回了一条消息'
  return buildMessagePreview(lastMessageTypeOf(row), textOf(row.lastMessageContent))
}

/** Null for what is no row or names no conversation. */
export function mapConversationRow(row: unknown, now: number): ImConversation | null {
  if (!isRecord(row)) return null
  const id = idOf(row.conversationId)
  if (id === null) return null
  const lastTime = buildTimeValue(row.lastMessageTimeMs, row.lastMessageTime)
  return {
    id,
    type: conversationTypeOf(row),
    name: stripSupportAgentLabel(textOf(row.conversationName) || tr('未命名会话')),
    avatar: textOf(row.conversationAvatar),
    members: toArray(row.memberIds),
    last: buildConversationPreview(row),
    time: formatRelativeTime(lastTime.timestamp, now),
    lastMessageType: lastMessageTypeOf(row),
    lastMessageContent: textOf(row.lastMessageContent),
    lastMessageRecalled: row.lastMessageRecalled === 1,
    lastMessageTime: lastTime.value || null,
    lastMessageTimeMs: lastTime.timestamp,
    ...countFields(row),
    orderId: textOf(row.orderId),
    orderInfo: isRecord(row.orderInfo) ? row.orderInfo : null,
    customerTag: isBlank(row.customerTag) ? null : numberOf(row.customerTag),
    customerTagName: textOf(row.customerTagName),
    customerTagCode: textOf(row.customerTagCode),
    isMarked: row.isMarked === 1,
    isPinned: row.isPinned === 1,
  }
}

/** What changes in a conversation when a message becomes its last. One without a time counts as sent now. */
export const lastMessageFields = (message: ImMessage, now: number) => ({
  last: buildMessagePreview(message.type, message.text),
  time: formatRelativeTime(message.sendTimeMs, now),
  lastMessageType: message.type,
  lastMessageContent: message.text,
  lastMessageRecalled: false,
  lastMessageTime: message.time || new Date(now).toISOString(),
  lastMessageTimeMs: message.sendTimeMs ?? now,
})

/** What changes in a conversation when a message mentions the user; nothing when it does not. */
export function pendingMentionFields(conversation: ImConversation, message: ImMessage, userId: Id) {
  if (!isMessageMentioningMe(message, userId)) return {}
  return { hasPendingMention: true, pendingMentionCount: conversation.pendingMentionCount + 1 }
}

/** What changes in a conversation when the user has seen one of the messages that mention them. */
export function mentionReadFields(conversation: ImConversation) {
  const pendingMentionCount = Math.max(conversation.pendingMentionCount - 1, 0)
  const hasPendingMention = pendingMentionCount > 0
  const noIds = { latestMentionMessageId: null, earliestPendingMentionMessageId: null }
  return { pendingMentionCount, hasPendingMention, ...(!hasPendingMention && noIds) }
}
