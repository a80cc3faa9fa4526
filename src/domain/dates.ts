import { tr } from '@/locales'

export type DateInput = Date | string | number

export const MINUTE_MS = 60_000
export const HOUR_MS = 60 * MINUTE_MS
export const DAY_MS = 24 * HOUR_MS

const LOCAL_DATE_TEXT = /^(\d{4})[-/](\d\d?)[-/](\d\d?)(?:[ T](\d\d?):(\d\d?)(?::(\d\d?))?)?$/

export const padTwo = (part: number) => String(part).padStart(2, '0')

/**
 * Reads "YYYY-MM-DD[ HH:mm[:ss]]" as local time: `new Date` takes a bare day as UTC, and older iOS web
 * views refuse the blank. Anything unreadable, a missing value included, gives an invalid date.
 */
export function parseDate(value: DateInput | null | undefined): Date {
  const parts = typeof value === 'string' && LOCAL_DATE_TEXT.exec(value.trim())
  if (!parts) return new Date(value ?? NaN)
  const [year, month, day, hours = 0, minutes = 0, seconds = 0] = parts.slice(1)
  return new Date(Number(year), Number(month) - 1, Number(day), +hours, +minutes, +seconds)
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

const spanMs = (start: DateInput, end: DateInput) => parseDate(end).getTime() - parseDate(start).getTime()

/** Every started 24 hours count as a day. */
export const differenceInDays = (start: DateInput, end: DateInput) => Math.ceil(spanMs(start, end) / DAY_MS)

/** `days` counts started days; `hours` and `minutes` are what is left after the whole ones. @public */
export function getTimeDiffDetail(start: DateInput, end: DateInput) {
  const span = spanMs(start, end)
  const totalMinutes = Math.round(span / MINUTE_MS)
  return {
    total_hours: Number((span / HOUR_MS).toFixed(2)),
    days: Math.ceil(span / DAY_MS),
    hours: Math.trunc(totalMinutes / 60) % 24,
    minutes: totalMinutes % 60,
  }
}
