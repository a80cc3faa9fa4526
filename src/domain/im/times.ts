import { DAY_MS, HOUR_MS, MINUTE_MS, parseDate } from '@/domain/dates'
import { textOf } from './wire'

/** Also 0 for a number beyond what a date can hold. */
const timeOf = (value: Date | string | number) => parseDate(value).getTime() || 0

/** "2026-03-05T14:05:00.000" as "2026/03/05 14:05:00", a form that every web view reads. */
const withSlashes = (text: string) =>
  text
    .replaceAll('-', '/')
    .replace('T', ' ')
    .replace(/\.\d+Z?$/, '')

/** Milliseconds since the epoch; 0 for what is no time. Up to ten digits as text are seconds. */
export function toTimestampMs(value: unknown): number {
  if (typeof value === 'number' || value instanceof Date) return timeOf(value)
  const text = textOf(value).trim()
  if (/^\d+$/.test(text)) return timeOf(Number(text) * (text.length <= 10 ? 1000 : 1))
  return timeOf(text) || timeOf(withSlashes(text))
}

export interface TimeValue {
  timestamp: number | null
  value: string
}

export function buildTimeValue(milliseconds: unknown, text: unknown): TimeValue {
  const timestamp = toTimestampMs(milliseconds) || toTimestampMs(text) || null
  if (timestamp) return { timestamp, value: new Date(timestamp).toISOString() }
  return { timestamp, value: typeof text === 'string' ? text : '' }
}

/** The three fields in which a message holds its send time. */
export function sendTimeFields(milliseconds: unknown, text?: unknown) {
  const { timestamp, value } = buildTimeValue(milliseconds, text)
  return { time: value, sendTime: value, sendTimeMs: timestamp }
}

export function formatRelativeTime(time: unknown, now: number): string {
  const timestamp = toTimestampMs(time)
  if (!timestamp) return ''
  const age = now - timestamp
  if (age < MINUTE_MS) return '刚刚'
  if (age < HOUR_MS) return `${Math.floor(age / MINUTE_MS)}分钟前`
  if (age < DAY_MS) return `${Math.floor(age / HOUR_MS)}小时前`
  const date = new Date(timestamp)
  return `${date.getMonth() + 1}-${date.getDate()}`
}
