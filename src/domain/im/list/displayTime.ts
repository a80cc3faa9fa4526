import { DAY_MS, padTwo } from '@/domain/dates'
import { tr } from '@/locales'

const weekdayOf = (date: Date) =>
  [tr('星期日'), tr('星期一'), tr('星期二'), tr('星期三'), tr('星期四'), tr('星期五'), tr('星期六')][
    date.getDay()
  ]

/** Each language has its own pattern, in which Y, M and D stand for the numbers. */
function dayOf(date: Date, now: Date) {
  const pattern = date.getFullYear() === now.getFullYear() ? tr('M月D日') : tr('Y年M月D日')
  return pattern
    .replace('Y', String(date.getFullYear()))
    .replace('M', String(date.getMonth() + 1))
    .replace('D', String(date.getDate()))
}

const isSameDay = (one: Date, other: Date) => one.toDateString() === other.toDateString()

/** The time of a row's last message: the older it is, the more of its date is told. */
export function formatTime(timestamp: number | null, now: Date): string {
  if (!timestamp) return ''
  const date = new Date(timestamp)
  const clock = `${padTwo(date.getHours())}:${padTwo(date.getMinutes())}`
  if (isSameDay(date, now)) return clock
  if (isSameDay(date, new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1)))
    return tr('昨天 ') + clock
  if (timestamp >= now.getTime() - 6 * DAY_MS) return `${weekdayOf(date)} ${clock}`
  return `${dayOf(date, now)} ${clock}`
}
