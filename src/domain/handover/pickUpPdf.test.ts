import { expect, test } from 'vitest'
import { blankPickUp } from './pickUp'
import { buildPickUpPdfRows } from './pickUpPdf'
import type { OrderTimes } from './pickUpTimes'
import type { PickUpForm } from './types'

const START = '2026-08-01 10:00:00'
const END = '2026-08-04 10:00:00'
const LATER = '2026-08-05 10:00:00'

const rowsOf = (fields: Partial<PickUpForm>, order: OrderTimes | null = null) =>
  buildPickUpPdfRows({ ...blankPickUp(), ...fields }, order)
const valueOf = (label: string, fields: Partial<PickUpForm>) =>
  rowsOf(fields).find((row) => row.label?.startsWith(label))?.value

test.each([
  ['an order that ends with billing', END, { startTime: START, endTime: END }, [START, '-', END]],
  ['an order that was extended', END, { startTime: START, endTime: LATER }, [START, '-', END, LATER]],
  ['no end of billing', null, { startTime: START, endTime: LATER }, [START, '-', LATER]],
  ['no order', null, null, ['-', '-', '-']],
])('the times of %s', (_, returnTime, order, times) => {
  const rows = rowsOf({ returnTime, pickUpTime: null, realPickUpTime: null }, order)
  expect(rows.slice(2, -19).map(({ value }) => value)).toEqual(times)
})

test('add-ons and payments take a line each', () => {
  const fields = {
    pickUpDetails: [
      { equipmentName: 'Seat', money: 550, valuationType: 0, num: 3 },
      { equipmentName: 'ETC', money: '330', valuationType: 1 },
      { equipmentName: 'Map', money: '0', valuationType: 1 },
    ],
    payDetails: [1, 6].map((payType) => ({ payType, label: '', amount: 990, currency: '' })),
  }
  expect(valueOf('附加项目选购', fields)).toBe('Seat：550JPY/天\nETC：330JPY/次\nMap')
  expect(valueOf('收款方式', fields)).toBe('现金 cash：990JPY\n客户欠款：990JPY')
})

test('an unanswered nozzle colour is no colour', () => {
  const colors = [1, 2, null].map((oilGunColor) => valueOf('油枪颜色', { oilGunColor }))
  expect(colors).toEqual(['红色 RED', '黄色 YELLOW', '-'])
})

test('the notice ends its sentence', () => {
  expect(valueOf('附加设备注意事项', {})).toMatch(/was only made and not paid\.$/)
})
