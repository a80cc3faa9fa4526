// @vitest-environment happy-dom
import { afterEach, expect, test } from 'vitest'
import { setLocale } from '@/locales'
import { Enums } from '.'

afterEach(() => setLocale('zh'))

test('a value is found as a number, as text and with blanks around it', () => {
  expect([2, '2', ' 2 ', 9].map(Enums.OrderStatusEnum.getLabel)).toEqual(['待还车', '待还车', '待还车', null])
  expect([0, undefined].map(Enums.IsFullEnum.getLabel)).toEqual(['否 NO', null])
  expect(Enums.commissionTypeItem.getLabel(8)).toBe('营业时间外（営業時間外です）')
  expect([1, 9].map(Enums.OrderStatusEnum.getColor)).toEqual(['#67C23A', '#64748b'])
})

test('template tables answer by their own key', () => {
  expect([3, '3', ' 3', 9].map(Enums.PayTypeItemEnum.getLabel)).toEqual(['POS机', 'POS机', '', ''])
  expect(Enums.addProjectItems.getValue('租金类')).toBe(0)
})

test('car statuses follow the language at every call', () => {
  const { getLabel, getValue, getColor, getData, data } = Enums.CarStatusEnum
  setLocale('ja')
  expect([getLabel(2), getValue('貸出中'), getValue('出租中'), getColor(8)]).toEqual([
    '貸出中',
    2,
    null,
    '#f59e0b',
  ])
  expect(getData()[1]).not.toBe(data[1])
})
