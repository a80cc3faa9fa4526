/*
 * Decides whether a message gets a time above it and words that time. shouldShowTime measures the
 * gap to the previous message, and formatMessageTime picks the shortest wording that still fits
 * the distance from `now`. Days are compared in the device's local time.
 */
import { padTwo } from '@/domain/dates'
import { tr } from '@/locales'
import type { ImMessage } from './message'
import { toTimestampMs } from './times'

const PAUSE_MS = 5 * 60_000

type Timed = Pick<ImMessage, 'sendTimeMs' | 'sendTime' | 'time'>

/** Milliseconds since the epoch; 0 when the message has no readable time. */
export const parseMessageTimestamp = ({ sendTimeMs, sendTime, time }: Timed) =>
  sendTimeMs || toTimestampMs(sendTime || time)

export function shouldShowTime(message: Timed, previous?: Timed): boolean {
  if (!previous) return true
  const before = parseMessageTimestamp(previous)
  // Exactly five minutes is not yet a pause. An unreadable time counts as 0, so neither side of
  // the comparison can then open a divider.
  return before > 0 && parseMessageTimestamp(message) - before > PAUSE_MS
}

const weekdayOf = (date: Date) =>
  [tr('星期日'), tr('星期一'), tr('星期二'), tr('星期三'), tr('星期四'), tr('星期五'), tr('星期六')][
    date.getDay()
  ]

function daysBefore(now: number, days: number) {
  const date = new Date(now)
  date.setDate(date.getDate() - days)
  return date
}

export function formatMessageTime(value: unknown, now: number): string {
  const timestamp = toTimestampMs(value)
  if (!timestamp) return ''
  const date = new Date(timestamp)
  const clock = `${padTwo(date.getHours())}:${padTwo(date.getMinutes())}`
  const isDaysAgo = (days: number) => date.toDateString() === daysBefore(now, days).toDateString()

  if (isDaysAgo(0)) return clock
  if (isDaysAgo(1)) return tr('昨天 ') + clock
  // The bound keeps the clock time of `now`: on Friday 6 March at 12:00, Saturday 28 February
  // 12:00 still reads as a weekday, 11:59 as a date.
  if (date >= daysBefore(now, 6)) return `${weekdayOf(date)} ${clock}`
  // A pattern for each language: the first `Intl` formatter of a launch would hold up the opening of the chat.
  const isThisYear = date.getFullYear() === new Date(now).getFullYear()
  const day = (isThisYear ? tr('{m}月{d}日') : tr('{y}年{m}月{d}日'))
    .replace('{y}', `${date.getFullYear()}`)
    .replace('{m}', `${date.getMonth() + 1}`)
    .replace('{d}', `${date.getDate()}`)
  return `${day} ${clock}`
}
