import { describe, expect, it } from 'vitest'
import { parseDate } from '@/domain/dates'
import { normalizeOrder, normalizeStatistics } from './normalize'
import { withListDefaults } from './query'

describe('an order row', () => {
  it.each([
    [{ status: '3' }, 0, 2],
    [{ status: '3' }, 1, 1],
    [{ status: 2, orderType: '' }, undefined, 2],
    [{ status: 4 }, undefined, 1],
    [{ status: 0, orderType: '2' }, 1, 2],
  ])('%o in a list of type %s is task %i', (row, orderQuType, orderType) => {
    expect(normalizeOrder(row, orderQuType).orderType).toBe(orderType)
  })

  it.each([
    [{ orderType: 2, executeTime: 'own', endTime: 'end' }, 'own'],
    [{ orderType: 2, realEndTime: '', endTime: 'end', realStartTime: 'start' }, 'end'],
    [{ orderType: 1, realStartTime: 'real', startTime: 'start' }, 'real'],
    [{ orderType: 1, endTime: 'end' }, 'end'],
    [{ orderType: 1, executeTime: null }, ''],
  ])('%o happens at "%s"', (row, executeTime) => {
    expect(normalizeOrder(row).executeTime).toBe(executeTime)
  })

  it('reads codes as numbers and keeps everything else as it came', () => {
    const row = { status: 'x', source: null, isInsurance: '1', legacy: { kept: true } }
    expect(normalizeOrder(row)).toStrictEqual({ ...row, isInsurance: 1, orderType: 1, executeTime: '' })
  })
})

it.each([
  [{ getNum: '3', returnNum: 2, allNum: 9 }, 5],
  [{ getNum: 0, returnNum: 0, allNum: '7' }, 7],
  [{ allNum: 'n/a' }, 12],
  [undefined, 0],
])('the counters %o of a list of 12 add up to %i', (block, allNum) => {
  expect(normalizeStatistics(block, 12).allNum).toBe(allNum)
})

it.each([
  ['2024-05-01', '2030-12-31'],
  ['2028-12-31', '2030-12-31'],
  ['2029-01-01', '2031-12-31'],
])('asks on %s for every task and date, up to %s, only where the query names none', (today, getEndTime) => {
  const now = parseDate(today)
  expect(withListDefaults({ pageNum: 2, orderQuType: null }, now)).toEqual({
    pageNum: 2,
    pageNo: 2,
    orderQuType: 0,
    getStartTime: '2020-01-01',
    getEndTime,
  })
  const given = { pageNum: 2, pageNo: 5, orderQuType: 1, getStartTime: '2024-05-01' }
  expect(withListDefaults(given, now)).toEqual(given)
})
