import { tr } from '@/locales'
import { isSameId, textOf } from '../wire'

/** A card carries the status as `key`, a conversation's order as `code`. The list knows more (`list/orderFacts`). */
const STATUSES = [
  { code: 0, key: 'unconfirmed', text: () => tr('未确认'), tone: 'neutral' },
  { code: 1, key: 'waitPickup', text: () => tr('待取车'), tone: 'warning' },
  { code: 2, key: 'waitReturn', text: () => tr('待还车'), tone: 'primary' },
  { code: 3, key: 'completed', text: () => tr('已完成'), tone: 'success' },
] as const

const CANCELLED = 4

const findStatus = (status: unknown) =>
  STATUSES.find(({ code, key }) => status === key || isSameId(status, code))

/** "unknown" for any status outside the table, a cancelled order's included. */
export const getOrderStatusKey = (status: unknown) => findStatus(status)?.key ?? 'unknown'

export const getOrderStatusDisplayText = (status: unknown) =>
  findStatus(status)?.text() ??
  (status === 'unknown' || isSameId(status, CANCELLED) ? '未知' : textOf(status) || '-')

/** The tone of the status's tag. */
export const getStatusClass = (status: unknown) => findStatus(status)?.tone ?? 'neutral'
