/*
 * Checks the small rules of the car screens one by one: tyre warnings, status counts, spans of
 * time, dates, filters, daily figures and store names. The functions are called directly with
 * plain values, and the current time is passed in where a result depends on it, so the outcome
 * does not hang on the day of the run.
 */
import { expect, it } from 'vitest'
import { CarStatusEnum } from '@/domain/enums/carStatus'
import { getLabel } from './archive'
import { dayFigures, dayTags } from './availability'
import { monthLimits, readStatusListQuery } from './filters'
import { withCounts } from './status'
import { convertHoursToDaysAndHours, formatTimeDifference, japanDate, shortDate } from './times'
import { showTyreWarning, tyreName } from './tyres'

it.each([
  [2, 1, '東和', true],
  [1, null, '東和', true],
  ['1', 1, '東和', false],
  [0, null, '東和', false],
  [2, 1, ' wl rent ', false],
  [2, 1, 'Zebra', false],
  [2, 1, ' ', false],
  [2, 1, null, false],
])('tyres %j that were %j on a car of %j warn: %s', (now, before, company, warns) => {
  // The text '1' and the number 1 are the same tyre, so that row is silent. ' wl rent ' is trimmed
  // and put in capitals before its prefix is compared, and a blank owner never warns.
  expect(showTyreWarning(now, before, company)).toBe(warns)
})

it('reads every tyre type but snow as summer', () => {
  expect([null, '', 0, 1, 2, 9].map((tyre) => tyreName(tyre))).toEqual(['', '', '', '雪地胎', '夏胎', '夏胎'])
})

it('counts own use before the others', () => {
  // Counts left out become 0. Each count is found through the entry's `extra`, not its `value`,
  // which is why 8 gets `selfUseNum`.
  const tiles = withCounts(CarStatusEnum.data, { allNum: 9, selfUseNum: 3, tobeNum: 1 })
  expect(tiles.map(({ value, num }) => `${value}:${num}`).join(' ')).toBe(
    '999:9 2:0 0:0 3:0 4:0 5:0 6:0 8:3 7:1',
  )
})

it.each([
  ['2025-03-09 11:55:00', '1天5分钟'],
  ['2025-03-08 08:55:00', '2天3小时'],
  ['2025-03-08 12:00:00', '2天'],
  ['2025-03-10 10:45:00', '1小时15分钟'],
  ['2025-03-10 11:59:50', '0分钟'],
  ['2025-03-10 12:00:01', '未来时间'],
  [null, '时间格式错误'],
])('since %s is %s', (time, text) => {
  // From 11:55 the day before to 12:00 is 1445 minutes: 1 day, 0 hours, 5 minutes, and the 0 is
  // dropped. One second ahead already floors to -1 minute, hence the future text.
  expect(formatTimeDifference(time, new Date(2025, 2, 10, 12))).toBe(text)
})

it('writes hours as days and hours', () => {
  // Part hours are cut off, so 1.5 gives 1. A true 0 keeps its unit, while unusable input gives a
  // bare 0.
  expect([0, 48, 50, 1.5, -1, NaN, null].map(convertHoursToDaysAndHours).join()).toBe(
    '0小时,2天,2天2小时,1小时,0,0,0',
  )
})

it('writes an inspection day short, and by era', () => {
  expect(shortDate('2025-03-07 00:00:00')).toBe('2025-3-7')
  // 2018 - 1989 + 1 gives H30.
  expect(['2019-02-01', '2018-12-31 00:00:00', ''].map(japanDate)).toEqual([
    '（R1.2.1）',
    '（H30.12.31）',
    '',
  ])
})

it('offers months up to the end of this year', () => {
  // With a clock in 2025 the last month is still 2026-12; by 2028 the clock's own year decides.
  expect([2025, 2028].map((year) => monthLimits(new Date(year, 0)).max)).toEqual(['2026-12', '2028-12'])
})

it('takes 0 for a filter, and what it cannot read for none', () => {
  expect(
    readStatusListQuery({ status: '0', garage: '[3,5]', group: '["SUV"]', isInsurance: '0' }),
  ).toMatchObject({
    status: 0,
    filter: { garageIds: [3, 5], carModelGroups: ['SUV'], isInsurance: 0, insuranceCompanyId: null },
  })
  // '[3' is broken JSON and '"SUV"' is valid JSON but no list; both end as an empty list. An
  // unreadable status becomes `CarStatus.all`.
  expect(readStatusListQuery({ status: 'x', garage: '[3', group: '"SUV"', isInsurance: '' })).toMatchObject({
    status: 999,
    filter: { garageIds: [], carModelGroups: [], isInsurance: null },
  })
})

it("marks a day's shortages", () => {
  const day = { date: '', returnMissCarNum: 1, freeNum: -3, rentNum: 0, outNum: 2, callInNum: 0 }
  expect(dayFigures(day).map(({ count, missing }) => [count, missing])).toEqual([
    [0, 0],
    [0, 1],
    [-3, 3],
    [0, 0],
  ])
  // `toMatchObject` also compares the length of an array, so the 0 of `callInNum` must give no
  // tag.
  expect(dayTags(day)).toMatchObject([{ label: '当日挪出', count: 2 }])
})

it("names the archive's chosen stores in the list's order", () => {
  const stores = ['A', 'B', 'C'].map((name, id) => ({ id, name }))
  // The index serves as the id, so A is 0, and 9 belongs to no store.
  const labels = [[], [9], [1, 9, 0], [2, 1, 0]].map((chosen) => getLabel(chosen, stores, 'name', 'id'))
  expect(labels).toEqual(['', '', 'A,B', 'A,B等3项'])
  // With an empty store list there are no names to show, so only the number chosen is given.
  expect(getLabel([1, 2], stores.slice(3), 'name', 'id')).toBe('2项')
})
