import { addDays, formatDate } from '@/domain/dates'
import { tr } from '@/locales'

export interface QuickOption {
  label: string
  value: string
}

/** What the lists of past records offer. */
export const pastQuickOptions = (): QuickOption[] => [
  { label: tr('全部'), value: 'all' },
  { label: tr('今天'), value: 'today' },
  { label: tr('昨天'), value: 'yesterday' },
  { label: tr('本周'), value: 'thisWeek' },
  { label: tr('上周'), value: 'lastWeek' },
  { label: tr('本月'), value: 'thisMonth' },
]

/** What the list of tasks offers. */
export const comingQuickOptions = (): QuickOption[] => [
  { label: tr('今天'), value: 'today' },
  { label: tr('明天'), value: 'tomorrow' },
  { label: tr('未来7天'), value: '7' },
  { label: tr('未来15天'), value: '15' },
  { label: tr('未来30天'), value: '30' },
]

const mondayOf = (day: Date) => addDays(day, -((day.getDay() + 6) % 7))
const nextDays = (days: number) => (now: Date) => [now, addDays(now, days)]

/** Day 0 is the last day of the month before. */
const dayOfMonth = (now: Date, day: number, months = 0) =>
  new Date(now.getFullYear(), now.getMonth() + months, day)

/** The same day of an earlier month, or the last one of a shorter month. */
function monthsBefore(now: Date, months: number) {
  const last = dayOfMonth(now, 0, 1 - months)
  return now.getDate() > last.getDate() ? last : dayOfMonth(now, now.getDate(), -months)
}

const ranges: Record<string, (now: Date) => Date[]> = {
  all: () => [],
  today: (now) => [now, now],
  tomorrow: (now) => [addDays(now, 1), addDays(now, 1)],
  yesterday: (now) => [addDays(now, -1), addDays(now, -1)],
  thisWeek: (now) => [mondayOf(now), now],
  lastWeek: (now) => [addDays(mondayOf(now), -7), addDays(mondayOf(now), -1)],
  thisMonth: (now) => [dayOfMonth(now, 1), now],
  wholeWeek: (now) => [mondayOf(now), addDays(mondayOf(now), 6)],
  nextWeek: (now) => [addDays(mondayOf(now), 7), addDays(mondayOf(now), 13)],
  wholeMonth: (now) => [dayOfMonth(now, 1), dayOfMonth(now, 0, 1)],
  last7days: (now) => [addDays(now, -6), now],
  last30days: (now) => [addDays(now, -29), now],
  halfMonth: (now) => [addDays(now, -15), now],
  oneMonth: (now) => [monthsBefore(now, 1), now],
  threeMonths: (now) => [monthsBefore(now, 3), now],
  7: nextDays(7),
  15: nextDays(15),
  30: nextDays(30),
}

/** The first and last day ("YYYY-MM-DD") of a named range: both empty for `all`, nothing for an unknown name. */
export function quickRange(value: string, now: Date): { start: string; end: string } | undefined {
  const days = ranges[value]?.(now).map((day) => formatDate(day))
  return days && { start: days[0] ?? '', end: days[1] ?? '' }
}
