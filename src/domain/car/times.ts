import { clockMs, MINUTE_MS } from '@/domain/dates'
import { dayUnit } from '@/domain/format'
import { toText } from '@/domain/values'
import { spaced, tr } from '@/locales'

const MINUTES_A_DAY = 24 * 60
const REIWA_FIRST_YEAR = 2019
const HEISEI_FIRST_YEAR = 1989

type Span = [count: number, unit: string]

/** The two largest units that are not 0; the smallest one when all are. */
function spell(spans: Span[]): string {
  const held = spans.filter(([count]) => count > 0)
  return spaced(...(held.length > 0 ? held.slice(0, 2) : spans.slice(-1)).flat())
}

/** The time that has passed since `time`. */
export function formatTimeDifference(time: string | null | undefined, now: Date): string {
  const minutes = Math.floor((clockMs(now) - clockMs(time)) / MINUTE_MS)
  if (Number.isNaN(minutes)) return tr('时间格式错误')
  if (minutes < 0) return tr('未来时间')
  const days = Math.floor(minutes / MINUTES_A_DAY)
  return spell([
    [days, dayUnit(days)],
    [Math.floor((minutes % MINUTES_A_DAY) / 60), tr('小时')],
    [minutes % 60, tr('分钟')],
  ])
}

export function convertHoursToDaysAndHours(hours: unknown): string {
  if (typeof hours !== 'number' || !(hours >= 0)) return '0'
  const days = Math.floor(hours / 24)
  return spell([
    [days, dayUnit(days)],
    [Math.floor(hours % 24), tr('小时')],
  ])
}

/** The "YYYY-MM-DD" of a date-time text. */
export const dayPart = (time: unknown) => toText(time).split(' ')[0] ?? ''

const dayNumbers = (time: string) => dayPart(time).split('-').map(Number)

/** "2025-3-7" */
export const shortDate = (time: string | null | undefined) => (time ? dayNumbers(time).join('-') : '')

/** "（R7.3.7）". The era goes by the year alone, so the whole of 2019 is R1. */
export function japanDate(time: string | null | undefined): string {
  if (!time) return ''
  const [year = NaN, month, day] = dayNumbers(time)
  const [era, firstYear] = year >= REIWA_FIRST_YEAR ? ['R', REIWA_FIRST_YEAR] : ['H', HEISEI_FIRST_YEAR]
  return `（${era}${year - firstYear + 1}.${month}.${day}）`
}
