import { tr } from '@/locales'

export type DateInput = Date | string | number | null | undefined

export const MINUTE_MS = 60_000
export const HOUR_MS = 60 * MINUTE_MS
export const DAY_MS = 24 * HOUR_MS

const LOCAL_DATE_TEXT = /^(\d{4})[-/](\d\d?)[-/](\d\d?)(?:[ T](\d\d?):(\d\d?)(?::(\d\d?))?)?$/

export const padTwo = (part: number) => String(part).padStart(2, '0')

/** What "YYYY-MM-DD[ HH:mm[:ss]]" names, in the order in which `Date` takes it. */
function partsOf(value: DateInput) {
  const parts = typeof value === 'string' && LOCAL_DATE_TEXT.exec(value.trim())
  if (!parts) return
  const [year = 0, month = 0, ...rest] = parts.slice(1).map((part) => Number(part ?? 0))
  return [year, month - 1, ...rest] as const
}

/**
 * Reads "YYYY-MM-DD[ HH:mm[:ss]]" as local time: `new Date` takes a bare day as UTC, and older iOS web
 * views refuse the blank. Anything unreadable, a missing value included, gives an invalid date.
 */
export function parseDate(value: DateInput): Date {
  const parts = partsOf(value)
  return parts ? new Date(...parts) : new Date(value ?? NaN)
}

/**
 * A time as it is written, in milliseconds, for counting and comparing. It knows no zone, so each day has its
 * 24 hours, also where the clocks change.
 */
export function clockMs(value: DateInput): number {
  const parts = partsOf(value)
  if (parts) return Date.UTC(...parts)
  const date = parseDate(value)
  return date.getTime() - date.getTimezoneOffset() * MINUTE_MS
}

export const isValidDate = (date: Date) => !Number.isNaN(date.getTime())

/** "YYYY-MM-DD", or "YYYY-MM-DD HH:mm:ss", in local time. */
export function formatDate(date: Date, withTime = false): string {
  const day = `${date.getFullYear()}-${padTwo(date.getMonth() + 1)}-${padTwo(date.getDate())}`
  if (!withTime) return day
  return `${day} ${[date.getHours(), date.getMinutes(), date.getSeconds()].map(padTwo).join(':')}`
}

export const weekdayName = (date: Date) =>
  [tr('周日'), tr('周一'), tr('周二'), tr('周三'), tr('周四'), tr('周五'), tr('周六')][date.getDay()] ?? ''

/** The same time of day on another date. */
export function addDays(date: Date, days: number) {
  const moved = new Date(date)
  moved.setDate(date.getDate() + days)
  return moved
}

/** Every started 24 hours count as a day. */
export const differenceInDays = (start: DateInput, end: DateInput) =>
  Math.ceil((clockMs(end) - clockMs(start)) / DAY_MS)

/** `days` counts started days; `hours` and `minutes` are what is left after the whole ones. @public */
export function getTimeDiffDetail(start: DateInput, end: DateInput) {
  const span = clockMs(end) - clockMs(start)
  const totalMinutes = Math.round(span / MINUTE_MS)
  return {
    total_hours: Number((span / HOUR_MS).toFixed(2)),
    days: Math.ceil(span / DAY_MS),
    hours: Math.trunc(totalMinutes / 60) % 24,
    minutes: totalMinutes % 60,
  }
}
