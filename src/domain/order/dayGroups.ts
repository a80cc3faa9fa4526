import { formatDate, isValidDate, parseDate, weekdayName } from '@/domain/dates'
import { tr } from '@/locales'
import type { RentalOrder } from './record'

type Dated = Partial<Pick<RentalOrder, 'executeTime' | 'startTime' | 'endTime'>>

export interface DayGroup<Row> {
  /** Tells apart groups of one day, and stays the same while others come and go. */
  key: string
  /** "YYYY-MM-DD"; empty for rows without any time. */
  day: string
  list: Row[]
}

const getItemDateKey = (row: Dated) =>
  (row.executeTime || row.startTime || row.endTime || '').split(' ')[0] ?? ''

/** Cuts the rows wherever the day changes. The server's order is kept, so a day may come up twice. */
export function groupByDay<Row extends Dated>(rows: readonly Row[]): DayGroup<Row>[] {
  const groups: DayGroup<Row>[] = []
  for (const row of rows) {
    const day = getItemDateKey(row)
    const last = groups.at(-1)
    if (last?.day === day) last.list.push(row)
    else
      groups.push({ key: `${day}/${groups.filter((group) => group.day === day).length}`, day, list: [row] })
  }
  return groups
}

/** "05-03 周五" */
export function formatDateLabel(day: string): string {
  const date = parseDate(day)
  if (!isValidDate(date)) return tr('日期未知')
  return `${formatDate(date).slice(5)} ${weekdayName(date)}`
}

/** Hours and minutes of a task. One without any time is planned for the usual opening hour. */
export function taskClock({ executeTime }: Dated): string {
  if (!executeTime) return '10:00'
  return executeTime.split(' ')[1]?.slice(0, 5) || '--:--'
}
