import { describe, expect, it, vi } from 'vitest'
import {
  addCustomEquipment,
  checkUpperNum,
  computeTotalMoney,
  offerEquipment,
  toggleEquipment,
} from './equipment'
import { parsePlatformEquipments } from './platformPackage'
import { getDurationDiffs, lessDiscount, priceLine } from './pricing'
import type { EquipmentItem } from './types'

const seat = { id: 1, equipmentName: 'Seat', money: 1000, valuationType: 0, chargeMode: 0, upperNum: 3 }
const cappedSeat = { ...seat, upperMoney: 2500 }
const cable = { id: 2, equipmentName: 'Cable', money: null, valuationType: 1, upperNum: 4 }
const period = { pickUpTime: '2026-03-01 10:00:00', returnTime: '2026-03-03 09:00:00' }

const reopen = (catalogue: EquipmentItem[], pickUpDetails: EquipmentItem[], discountMoney = 0) =>
  computeTotalMoney({ ...period, pickUpDetails, discountMoney }, offerEquipment(catalogue, pickUpDetails))

describe('pricing', () => {
  it.each([
    ['2026-03-03 09:00:00', 3, 2],
    ['2026-03-03 10:00:00', 3, 2],
    ['2026-03-03 10:01:00', 3, 3],
    ['2026-03-01 10:00:00', 1, 0],
    ['2026-02-25 10:00:00', 0, 0],
    [null, 0, 0],
  ])('from 10:00 on 1 March to %s are %i natural and %i rental days', (end, naturalDaysDiff, daysDiff) => {
    expect(getDurationDiffs('2026-03-01 10:00:00', end)).toEqual({ naturalDaysDiff, daysDiff })
  })

  it.each([
    ['2026-10-31 10:00:00', '2026-11-02 10:00:00', 2],
    ['2026-03-07 10:00:00', '2026-03-09 10:30:00', 3],
    ['2026-03-06 02:00:00', '2026-03-08 02:30:00', 3],
  ])('from %s to %s, while the clocks change, are %i rental days', (start, end, daysDiff) => {
    vi.stubEnv('TZ', 'America/New_York')
    expect(getDurationDiffs(start, end)).toEqual({ naturalDaysDiff: 3, daysDiff })
  })

  it.each<[string, EquipmentItem, number]>([
    ['natural days', seat, 3000],
    ['the cap', cappedSeat, 2500],
    ['rental days', { ...cappedSeat, chargeMode: 1 }, 2000],
    ['rental days without a charge mode', { ...seat, chargeMode: null }, 2000],
    ['the cap over the whole quantity', { ...seat, num: 2, upperMoney: 5000 }, 5000],
    ['an emptied quantity', { ...seat, num: '', upperMoney: 0 }, 3000],
    ['once, uncapped', { money: '500', num: 3, valuationType: 1, upperMoney: 100 }, 1500],
    ['no price', cable, 0],
    ['a price with decimals', { ...seat, money: '1100.1' }, 3300.3],
  ])('prices a line by %s', (_, item, totalMoney) => {
    expect(priceLine(item, { naturalDaysDiff: 3, daysDiff: 2 }).totalMoney).toBe(totalMoney)
  })

  it.each([
    ['050', 1950],
    [2000, 0],
    ['2001', 0],
    [-5, 2000],
    ['', 2000],
  ])('leaves of 2000, less a discount typed as %j, %i', (typed, totalMoney) => {
    expect(lessDiscount(2000, typed)).toBe(totalMoney)
  })

  it('holds a quantity between 1 and its limit', () => {
    expect(['5', '0', '2', '', '2,5'].map((typed) => checkUpperNum(seat, typed))).toEqual([3, 1, 2, '', ''])
  })
})

describe('stored lines against the equipment list', () => {
  it('takes price and cap from the row and the quantity from the line, also for a free item', () => {
    const stored = [
      { projectType: '1', money: 800, valuationType: 0, num: 2 },
      { projectType: 2, num: 3 },
    ]
    expect(reopen([cappedSeat, { ...cappedSeat, money: 9 }, cable], stored, 500)).toMatchObject({
      pickUpDetails: [
        { projectType: 1, money: 1000, num: 2, rentDuration: 3, totalMoney: 2500 },
        { projectType: 2, num: 3, totalMoney: 0 },
      ],
      totalMoney: 2000,
    })
  })

  it('leaves a quantity that is being retyped empty when the list arrives anew', () => {
    const { pickUpDetails } = reopen([seat], [{ ...seat, num: '' }])
    expect(offerEquipment([seat], pickUpDetails)).toMatchObject([{ num: '' }])
  })

  it("drops what is no longer offered and keeps the driver's own items", () => {
    const own = { projectType: 10000, equipmentName: 'Chains', money: '700', valuationType: 1 }
    expect(reopen([seat], [{ projectType: 9, money: 100 }, own])).toMatchObject({
      pickUpDetails: [{ id: 10000, totalMoney: 700 }],
      totalMoney: 700,
    })
  })

  it('keeps every line but charges nothing when the list is empty', () => {
    expect(reopen([], [seat])).toMatchObject({ pickUpDetails: [{ id: 1, totalMoney: 0 }], totalMoney: 0 })
  })
})

describe('choosing equipment', () => {
  it('toggles by key, and ignores a row without one', () => {
    const chosen = toggleEquipment([], seat)
    expect(chosen).toMatchObject([{ projectType: 1 }])
    expect(toggleEquipment(chosen, { equipmentName: 'Seat' })).toBe(chosen)
    expect(toggleEquipment(chosen, seat)).toEqual([])
  })

  it('numbers own items from 10000 and lets one replace a listed item of its name', () => {
    const first = addCustomEquipment(
      { equipmentList: [seat, cable], lines: [seat] },
      { equipmentName: ' Seat ' },
    )
    const second = addCustomEquipment(first, { equipmentName: null, money: '300' })
    expect(second.equipmentList.map(({ id }) => id)).toEqual([2, 10000, 10001])
    expect(second.lines.map(({ id }) => id)).toEqual([10000, 10001])
  })
})

it.each([
  ['', []],
  ['Seat*2, ETC ,*x', ['Seat|2|', 'ETC||', '*x||']],
  [
    'Seat * 1  Chains*2, paid, ,online\r\nSnow tyres;',
    ['Seat|1|paid, online', 'Chains|2|paid, online', 'Snow tyres||'],
  ],
])('reads the platform package %j', (text, rows) => {
  expect(parsePlatformEquipments(text).map((row) => Object.values(row).join('|'))).toEqual(rows)
})
