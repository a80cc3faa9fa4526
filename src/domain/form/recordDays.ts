import { addDays, formatDate, isValidDate, parseDate, weekdayName } from '@/domain/dates'
import { toText } from '@/domain/values'
import { tr } from '@/locales'

interface Filed {
  createTime?: string | null
}

/**
 * Rows by the day they were filed ("" for none), in the order in which the days first come up.
 * Each row keeps its position in the whole list.
 */
export function groupRecords<Row extends Filed>(rows: readonly Row[]) {
  const days = new Map<string, { row: Row; index: number }[]>()
  rows.forEach((row, index) => {
    const [day = ''] = toText(row.createTime).split(' ')
    days.set(day, [...(days.get(day) ?? []), { row, index }])
  })
  return [...days].map(([day, entries]) => ({ day, entries }))
}

export function getWeekday(day: string, now: Date): string {
  if (day === formatDate(now)) return tr('今天')
  if (day === formatDate(addDays(now, -1))) return tr('昨天')
  const date = parseDate(day)
  return isValidDate(date) ? weekdayName(date) : ''
}

/** Hours and minutes; a time without a clock part is given whole. */
export function filingClock({ createTime }: Filed): string {
  const time = toText(createTime)
  return time.split(' ')[1]?.slice(0, 5) ?? time
}
