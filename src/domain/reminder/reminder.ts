import { splitList, toText, type Id } from '@/domain/values'

export const reminderTypes = ['urgent', 'relocation', 'time_change'] as const
export type ReminderType = (typeof reminderTypes)[number]

type Text = string | null

export interface OrderReminder {
  reminderId?: Id | null
  /** The order's number; `orderDbId` is its record id. */
  orderId?: Text
  orderDbId?: Id | null
  /** One or several types, separated by commas. */
  reminderType?: Text
  isRead?: unknown
  customerName?: Text
  customerContact?: Text
  carNumber?: Text
  startTime?: Text
  getAddress?: Text
  /** Empty when it is the pick-up place. */
  returnAddress?: Text
  oldStartTime?: Text
  newStartTime?: Text
  oldEndTime?: Text
  newEndTime?: Text
  changedAt?: Text
  /** The garage that dispatches the car. */
  matchGarage?: Text
  currentGarageName?: Text
}

const UNREAD_TEXTS = ['', '0', 'false', 'null', 'undefined']

export function isRead({ isRead: flag }: OrderReminder): boolean {
  if (typeof flag === 'string') return !UNREAD_TEXTS.includes(flag.trim().toLowerCase())
  return flag != null && flag !== false && flag !== 0
}

export const countUnread = (reminders: OrderReminder[]) => reminders.filter((row) => !isRead(row)).length

const typesOf = (reminder: OrderReminder) => splitList(toText(reminder.reminderType))

export const hasType = (reminder: OrderReminder, type: ReminderType) => typesOf(reminder).includes(type)

export const keyOf = (reminder: OrderReminder) => reminder.reminderId || reminder.orderId || undefined

/** One for each type of each reminder, so that a reminder which gains a type is new for that type alone. */
export function signaturesOf(reminders: OrderReminder[]): string[] {
  const ofOne = (row: OrderReminder) =>
    keyOf(row) ? typesOf(row).map((type) => `${keyOf(row)}:${type}`) : []
  return [...new Set(reminders.flatMap(ofOne))]
}

export function countNew(signatures: string[], baseline: string[]) {
  const known = new Set(baseline)
  const count = (type: ReminderType) =>
    signatures.filter((signature) => signature.endsWith(`:${type}`) && !known.has(signature)).length
  const counts = {
    newUrgentCount: count('urgent'),
    newRelocationCount: count('relocation'),
    newTimeChangeCount: count('time_change'),
  }
  return { ...counts, hasNewReminder: Object.values(counts).some(Boolean) }
}

export const formatTimeChange = (before?: Text, after?: Text) =>
  [before, after].filter(Boolean).join(' -> ') || '-'
