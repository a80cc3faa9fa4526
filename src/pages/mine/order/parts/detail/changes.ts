import { adminUpdateOrder, cancelOrder, updateAdminOperatorOrder, updateStatusOrder } from '@/api/order'
import type { Check } from '@/domain/checks'
import { clockMs } from '@/domain/dates'
import { cancelChecks, carriesDeduction, deductionOf, suggestedDeduction } from '@/domain/order/cancellation'
import type { RentalOrder } from '@/domain/order/record'
import { tr } from '@/locales'

export type ChangeType = 'orderEdit' | 'change' | 'status' | 'cancel'

interface Change {
  title: () => string
  /** How the server's operation log names it. */
  action: () => string
  send: typeof adminUpdateOrder
  /** Fields that the sheet starts with in place of the order's. */
  preset?: (order: RentalOrder) => Partial<RentalOrder>
  checks?: Check<RentalOrder>[]
  /** What must stand as the office saw it, whether it changes it or not. */
  restsOn?: string[]
}

/** Nobody cancels or deletes an order that has moved on, or costs something else, unseen. */
export const stateAndPrice = ['status', 'money']

/** Whoever corrects only the remark of an order that was stored so is not held up. */
const returnsAfterPickUp: Check<RentalOrder> = {
  fails: ({ startTime, endTime }, filed) =>
    clockMs(startTime) >= clockMs(endTime) && (startTime !== filed?.startTime || endTime !== filed?.endTime),
  text: () => tr('取车时间不能等于大于还车时间'),
  anchor: 'endTime',
}

export const changes: Record<ChangeType, Change> = {
  orderEdit: {
    title: () => tr('订单变更'),
    action: () => tr('提交订单变更'),
    send: adminUpdateOrder,
    checks: [returnsAfterPickUp],
  },
  change: {
    title: () => tr('人工换车'),
    action: () => tr('提交人工换车'),
    send: updateAdminOperatorOrder,
    restsOn: ['status'],
  },
  status: { title: () => tr('修改状态'), action: () => tr('提交订单状态修改'), send: updateStatusOrder },
  cancel: {
    title: () => tr('订单取消'),
    action: () => tr('提交订单取消'),
    send: (order, options) => cancelOrder({ ...order, cancelMoney: deductionOf(order) }, options),
    preset: (order) => (carriesDeduction(order) ? { cancelMoney: suggestedDeduction(order) } : {}),
    checks: cancelChecks,
    restsOn: stateAndPrice,
  },
}
