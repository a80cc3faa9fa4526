import { expect, it, vi } from 'vitest'
import { quickRange } from './quickRanges'

const thursday = '2024-05-02'
const sunday = '2024-05-05'
const monday = '2024-05-06'

it.each([
  ['all', thursday, '', ''],
  ['tomorrow', '2024-02-28', '2024-02-29', '2024-02-29'],
  ['7', thursday, thursday, '2024-05-09'],
  ['thisWeek', sunday, '2024-04-29', sunday],
  ['thisWeek', monday, monday, monday],
  ['lastWeek', sunday, '2024-04-22', '2024-04-28'],
  ['lastWeek', monday, '2024-04-29', sunday],
  ['thisMonth', sunday, '2024-05-01', sunday],
  ['wholeWeek', sunday, '2024-04-29', sunday],
  ['nextWeek', sunday, monday, '2024-05-12'],
  ['wholeMonth', '2024-02-10', '2024-02-01', '2024-02-29'],
  ['oneMonth', '2024-03-31', '2024-02-29', '2024-03-31'],
])('%s on %s runs from "%s" to "%s"', (value, today, start, end) => {
  expect(quickRange(value, new Date(`${today}T23:30:00`))).toEqual({ start, end })
})

it.each([
  ['2026-03-07T23:30:00', '2026-03-14'],
  ['2026-10-31T00:30:00', '2026-11-07'],
])('the seven days from %s on end on %s where the clocks change meanwhile', (now, end) => {
  vi.stubEnv('TZ', 'America/New_York')
  expect(quickRange('7', new Date(now))?.end).toBe(end)
})

it('knows no other range', () => {
  expect(quickRange('nextYear', new Date())).toBeUndefined()
})
