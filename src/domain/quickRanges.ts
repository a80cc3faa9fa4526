import dayjs, { type Dayjs } from 'dayjs'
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

const mondayOf = (day: Dayjs) => day.subtract((day.day() + 6) % 7, 'day')
const nextDays = (days: number) => (now: Dayjs) => [now, now.add(days, 'day')]

const ranges: Record<string, (now: Dayjs) => Dayjs[]> = {
  all: () => [],
  today: (now) => [now, now],
  tomorrow: (now) => [now.add(1, 'day'), now.add(1, 'day')],
  yesterday: (now) => [now.subtract(1, 'day'), now.subtract(1, 'day')],
  thisWeek: (now) => [mondayOf(now), now],
  lastWeek: (now) => [mondayOf(now).subtract(7, 'day'), mondayOf(now).subtract(1, 'day')],
  thisMonth: (now) => [now.date(1), now],
  wholeWeek: (now) => [mondayOf(now), mondayOf(now).add(6, 'day')],
  nextWeek: (now) => [mondayOf(now).add(7, 'day'), mondayOf(now).add(13, 'day')],
  wholeMonth: (now) => [now.date(1), now.endOf('month')],
  last7days: (now) => [now.subtract(6, 'day'), now],
  last30days: (now) => [now.subtract(29, 'day'), now],
  halfMonth: (now) => [now.subtract(15, 'day'), now],
  oneMonth: (now) => [now.subtract(1, 'month'), now],
  threeMonths: (now) => [now.subtract(3, 'month'), now],
  7: nextDays(7),
  15: nextDays(15),
  30: nextDays(30),
}

/** The first and last day ("YYYY-MM-DD") of a named range: both empty for `all`, nothing for an unknown name. */
export function quickRange(value: string, now: Date): { start: string; end: string } | undefined {
  const days = ranges[value]?.(dayjs(now)).map((day) => day.format('YYYY-MM-DD'))
  return days && { start: days[0] ?? '', end: days[1] ?? '' }
}
