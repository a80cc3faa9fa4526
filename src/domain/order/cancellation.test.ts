import { expect, it } from 'vitest'
import { firstFailure } from '@/domain/checks'
import { cancelChecks, deductionOf, orderTotalAmount, suggestedDeduction } from './cancellation'

const fees = { packageFee: 20_000, oneWayFee: 5_000, pickupOtherFee: null, dropoffOtherFee: 500 }

it.each([
  [null, 100, '请选择取消类别'],
  [0, 99_999, undefined],
  [1, 0, '请输入取消扣款金额'],
  [1, NaN, '请输入取消扣款金额'],
  [1, 25_500, undefined],
  [1, 25_501, '取消扣款金额不能超过订单总金额'],
])('category %s with a deduction of %s: %s', (isResponsible, cancelMoney, refusal) => {
  expect(firstFailure(cancelChecks, { ...fees, isResponsible, cancelMoney })?.text).toBe(refusal)
})

it.each([
  { isResponsible: 1, cancelMoney: 0, suggested: 25_500, sent: 0 },
  { isResponsible: 1, cancelMoney: 3_000, suggested: 3_000, sent: 3_000 },
  { isResponsible: 0, cancelMoney: 3_000, suggested: 0, sent: 0 },
])('category $isResponsible holding $cancelMoney suggests $suggested', ({ suggested, sent, ...order }) => {
  expect(suggestedDeduction({ ...fees, ...order })).toBe(suggested)
  expect(deductionOf({ ...fees, ...order })).toBe(sent)
})

it('adds up converted fees exactly, so that the whole order can be deducted', () => {
  expect(orderTotalAmount({ packageFee: 1100.1, oneWayFee: 2200.2 })).toBe(3300.3)
})
