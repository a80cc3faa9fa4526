import { onlyIf, required, type Check } from '@/domain/checks'
import { sumOf, toNumber } from '@/domain/values'
import { tr } from '@/locales'
import type { RentalOrder } from './record'

type Booking = Partial<RentalOrder>

export const orderTotalAmount = (order: Booking) =>
  sumOf([order.packageFee, order.oneWayFee, order.pickupOtherFee, order.dropoffOtherFee], (fee) => fee)

export const carriesDeduction = (order: Booking) => Number(order.isResponsible) === 1

/** The deduction that is sent: none without responsibility. */
export const deductionOf = (order: Booking) => (carriesDeduction(order) ? toNumber(order.cancelMoney) : 0)

/** What the deduction starts at once the category is known: the amount already set, else the whole order. */
export function suggestedDeduction(order: Booking) {
  if (!carriesDeduction(order)) return 0
  return deductionOf(order) > 0 ? deductionOf(order) : orderTotalAmount(order)
}

export const cancelChecks: Check<Booking>[] = [
  required('isResponsible', () => tr('请选择取消类别')),
  onlyIf(carriesDeduction, {
    fails: (order) => deductionOf(order) <= 0,
    text: () => tr('请输入取消扣款金额'),
    anchor: 'cancelMoney',
  }),
  onlyIf(carriesDeduction, {
    fails: (order) => deductionOf(order) > orderTotalAmount(order),
    text: () => tr('取消扣款金额不能超过订单总金额'),
    anchor: 'cancelMoney',
  }),
]
