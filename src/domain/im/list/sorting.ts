import { toArray } from '@/domain/values'
import { tr } from '@/locales'
import type { ImConversation } from '../conversation'
import { toTimestampMs } from '../times'
import { getLastPreview } from './preview'

export const DEFAULT_SORT_RULE_ORDER = ['recent', 'urgent', 'pickupSoon', 'returnSoon'] as const
export type SortRuleKey = (typeof DEFAULT_SORT_RULE_ORDER)[number]

/** Each of the four keys once: those given in their order, then the rest. */
export function normalizeSortRuleOrder(order: unknown): SortRuleKey[] {
  const given = toArray(order).flatMap((entry) => DEFAULT_SORT_RULE_ORDER.filter((key) => key === entry))
  return [...new Set([...given, ...DEFAULT_SORT_RULE_ORDER])]
}

const readFacts = (chat: ImConversation) => ({
  chat,
  lastTime: chat.lastMessageTimeMs ?? 0,
  isUrgent: /urgent|紧急|急单/i.test(`${chat.name} ${getLastPreview(chat)}`),
  pickUpTime: toTimestampMs(chat.orderInfo?.startTime),
  returnTime: toTimestampMs(chat.orderInfo?.endTime),
})

type Facts = ReturnType<typeof readFacts>

/** Conversations are replaced, never changed, so the facts read from one stay true for as long as it exists. */
const knownFacts = new WeakMap<ImConversation, Facts>()

function factsOf(chat: ImConversation): Facts {
  const facts = knownFacts.get(chat) ?? readFacts(chat)
  knownFacts.set(chat, facts)
  return facts
}

const trueFirst = (a: boolean, b: boolean) => Number(b) - Number(a)

/** Coming times, the soonest first; then past ones, the latest first; then none. */
const byNearness = (a: number, b: number, now: number) =>
  trueFirst(a !== 0, b !== 0) || trueFirst(a >= now, b >= now) || Math.abs(a - now) - Math.abs(b - now)

interface SortRule {
  label: () => string
  description: () => string
  compare: (a: Facts, b: Facts, now: number) => number
}

export const sortRules: Record<SortRuleKey, SortRule> = {
  recent: {
    label: () => tr('最新消息优先'),
    description: () => tr('谁刚发消息谁靠前'),
    compare: (a, b) => b.lastTime - a.lastTime,
  },
  urgent: {
    label: () => tr('紧急优先'),
    description: () => tr('带紧急标记的会话优先'),
    compare: (a, b) => trueFirst(a.isUrgent, b.isUrgent),
  },
  pickupSoon: {
    label: () => tr('取车临近优先'),
    description: () => tr('距离取车越近越靠前'),
    compare: (a, b, now) => byNearness(a.pickUpTime, b.pickUpTime, now),
  },
  returnSoon: {
    label: () => tr('还车临近优先'),
    description: () => tr('距离还车越近越靠前'),
    compare: (a, b, now) => byNearness(a.returnTime, b.returnTime, now),
  },
}

/** Created only when a tie needs it: a collator is slow to make. */
let collator: Intl.Collator | undefined

function byId(a: ImConversation, b: ImConversation) {
  collator ??= new Intl.Collator('zh-Hans-CN', { numeric: true })
  return collator.compare(String(a.id), String(b.id))
}

/** Pinned conversations, then those that mention the user, then by all four rules in the user's order. */
export function sortConversationList(
  chats: readonly ImConversation[],
  ruleOrder: readonly SortRuleKey[],
  now: number,
): ImConversation[] {
  const compareConversationItem = (a: Facts, b: Facts) =>
    trueFirst(a.chat.isPinned, b.chat.isPinned) ||
    trueFirst(a.chat.hasPendingMention, b.chat.hasPendingMention) ||
    ruleOrder.reduce((verdict, key) => verdict || sortRules[key].compare(a, b, now), 0) ||
    byId(a.chat, b.chat)

  return chats
    .map(factsOf)
    .sort(compareConversationItem)
    .map(({ chat }) => chat)
}

/** The order after the rule at `from` has been dragged by `distance`, with rows `pitch` apart. */
export function dragRule(order: readonly SortRuleKey[], from: number, distance: number, pitch: number) {
  const to = Math.max(from + Math.round(distance / Math.max(pitch, 1)), 0)
  const moved = [...order]
  moved.splice(to, 0, ...moved.splice(from, 1))
  return moved
}
