import { addDays, padTwo } from '@/domain/dates'
import { fillIn, tr } from '@/locales'

const weekdayOf = (date: Date) =>
  [tr('星期日'), tr('星期一'), tr('星期二'), tr('星期三'), tr('星期四'), tr('星期五'), tr('星期六')][
    date.getDay()
  ]

/** Uses a translated pattern, not `Intl`, whose first formatter is slow enough to delay the opening of a chat. */
function dayOf(date: Date, now: Date) {
  const pattern = date.getFullYear() === now.getFullYear() ? tr('{m}月{d}日') : tr('{y}年{m}月{d}日')
  return fillIn(pattern, { y: date.getFullYear(), m: date.getMonth() + 1, d: date.getDate() })
}

const isSameDay = (one: Date, other: Date) => one.toDateString() === other.toDateString()

/** The clock alone today, after "yesterday" the day before, after the weekday for six days, else after the date. */
export function formatTime(timestamp: number | null, now: Date): string {
  if (!timestamp) return ''
  const date = new Date(timestamp)
  const clock = `${padTwo(date.getHours())}:${padTwo(date.getMinutes())}`
  if (isSameDay(date, now)) return clock
  if (isSameDay(date, addDays(now, -1))) return tr('昨天 ') + clock
  return `${date >= addDays(now, -6) ? weekdayOf(date) : dayOf(date, now)} ${clock}`
}
