/*
 * Checks how the record lists total their money, group rows by day, name a day and read a query.
 * The rows are literals, so each expected value can be worked out on the spot. The two tables at
 * the end share the `parking` query, which is valid as it stands, and spread their own fields over
 * it.
 */
import { expect, test } from 'vitest'
import { estimateQuery } from './baseList'
import { moneyTotals } from './moneyStatistics'
import { readListQuery } from './perTypeList'
import { filingClock, getWeekday, groupRecords } from './recordDays'

test('every amount is summed over every row, whatever the first row lacks', () => {
  const { revenue, expenditure } = moneyTotals([
    null,
    { totalMoney: 1000, cashMoney: 500, qrMoney: 0.1 },
    { totalMoney: 2500, cashMoney: null, qrMoney: 0.2, koreaMoney: 70, expenseMoney: -123_456 },
  ])
  // Figures that read "0" are dropped, so a field that is filled by mistake shows up as an extra
  // key.
  const shown = [...revenue, ...expenditure].filter(({ text }) => text !== '0')
  expect(Object.fromEntries(shown.map(({ field, text }) => [field, text]))).toEqual({
    totalMoney: '3,500',
    cashMoney: '500',
    qrMoney: '0.3',
    koreaMoney: '70',
    expenseMoney: '-123,456',
  })
})

test('a day gathers its rows from anywhere in the list, and they keep their positions', () => {
  const rows = ['2024-03-01 09:05:00', null, '2024-02-29', '2024-03-01 08:00:00'].map((createTime) => ({
    createTime,
  }))
  expect(groupRecords(rows).map(({ day, entries }) => [day, entries.map(({ index }) => index)])).toEqual([
    ['2024-03-01', [0, 3]],
    ['', [1]],
    ['2024-02-29', [2]],
  ])
  expect(rows.map(filingClock)).toEqual(['09:05', '', '2024-02-29', '08:00'])
})

test('a day is named today, yesterday or by its weekday', () => {
  const days = ['2024-03-01', '2024-02-29', '2024-02-25', '']
  // Months count from 0, so now is 00:05 on 1 March 2024, and yesterday has to cross into 29
  // February.
  expect(days.map((day) => getWeekday(day, new Date(2024, 2, 1, 0, 5)))).toEqual(['今天', '昨天', '周日', ''])
})

test('"no estimate needed" is a choice, not the absence of one', () => {
  expect(estimateQuery(0)).toEqual({ jianJiShuUploadStatus: 0, needJianJiShu: false })
  expect(estimateQuery(null)).toEqual({})
})

const parking = { value: 'fetchParking', path: '/pages/form/parking/detail' }

// Each row spoils one field. A plain object would answer to "constructor" where the Map does not,
// and undefined falls back to the empty default.
test.each([
  { value: 'constructor' },
  { value: undefined },
  { path: '/pages/form/parking/save' },
  { path: '/pages/form/parking/detail?id=1&x=' },
  { path: '/pages/common/webview/index?url=https://example.com/detail' },
])('the per-type list takes no query with %o', (hostile) => {
  expect(readListQuery({ ...parking, ...hostile })).toBeNull()
})

// Text that does not parse, an object and a list of objects all give no statuses, but the query
// itself still stands.
test.each([
  ['[0,4]', [0, 4]],
  ['[0,', []],
  ['{"length":1}', []],
  ['[{"a":1}]', []],
  [undefined, []],
])('its statuses %s are read as %j', (statuses, expected) => {
  expect(readListQuery({ ...parking, statuses })?.statuses).toEqual(expected)
})
