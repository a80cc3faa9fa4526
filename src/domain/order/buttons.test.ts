import { expect, it } from 'vitest'
import { taskButtons, type ButtonSet } from './buttons'
import { normalizeOrder } from './normalize'

/** Disabled buttons are in brackets. */
it.each<[ButtonSet, object, string]>([
  ['manage', { orderType: 1, status: 0 }, '车牌确认 司机指定 (确认取车)'],
  ['manage', { orderType: 1, status: 1 }, '修改车牌 司机指定 确认取车'],
  ['manage', { orderType: 1, status: 2 }, '(修改车牌) (司机指定) (确认取车)'],
  ['manage', { orderType: 2, status: 0 }, '司机指定 (确认还车)'],
  ['manage', { orderType: 2, status: 2 }, '司机指定 确认还车'],
  ['manage', { orderType: 2, status: 3 }, '(司机指定) (确认还车)'],
  ['manage', { orderType: 7, status: 4 }, '(司机指定) (确认还车)'],
  ['pool', { orderType: 1, status: 1, userId: null }, '取车接单'],
  ['pool', { orderType: 1, status: 2, userId: null }, '(取车接单)'],
  ['pool', { orderType: 1, status: 0, userId: 4 }, '(取车接单)'],
  ['pool', { orderType: 1, status: 0 }, '(取车接单)'],
  ['pool', { orderType: 2, status: 2, userId: 4, returnUserId: null }, '还车接单'],
  ['pool', { orderType: 2, status: 3, returnUserId: null }, '(还车接单)'],
  ['handover', { orderType: 1, status: 1 }, '确认取车'],
  ['handover', { orderType: 2, status: 2 }, '确认还车'],
  ['handover', { orderType: 7, status: 2 }, ''],
])('%s buttons of %o: %s', (set, row, expected) => {
  const labels = taskButtons(normalizeOrder(row), set).map(({ label, enabled }) =>
    enabled ? label : `(${label})`,
  )
  expect(labels.join(' ')).toBe(expected)
})
