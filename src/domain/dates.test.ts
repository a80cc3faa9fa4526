import { expect, test } from 'vitest'
import { differenceInDays, formatDate, getTimeDiffDetail, isValidDate, parseDate } from './dates'

test.each([
  ['2024-03-05', '2024-03-05 00:00:00'],
  ['2024-03-05 07:08', '2024-03-05 07:08:00'],
  ['2024/3/5 07:08:09', '2024-03-05 07:08:09'],
  ['2024-03-04T22:08:09Z', '2024-03-05 07:08:09'],
  [Date.UTC(2024, 2, 4, 22), '2024-03-05 07:00:00'],
])('%s reads as %s in Tokyo', (value, text) => {
  expect(formatDate(parseDate(value), true)).toBe(text)
})

test.each([null, undefined, '', 'soon'])('%s is no date', (value) => {
  expect(isValidDate(parseDate(value))).toBe(false)
})

test('a started day counts in full', () => {
  expect(differenceInDays('2024-03-05 10:00:00', '2024-03-06 11:00:00')).toBe(2)
  expect(differenceInDays('2024-03-05', '2024-03-05 00:00:00')).toBe(0)
})

test.each([
  ['2024-03-06 01:30:00', { total_hours: 25.5, days: 2, hours: 1, minutes: 30 }],
  ['2024-03-05 01:59:45', { total_hours: 2, days: 1, hours: 2, minutes: 0 }],
])('the span up to %s never has 60 minutes', (end, detail) => {
  expect(getTimeDiffDetail('2024-03-05', end)).toEqual(detail)
})
