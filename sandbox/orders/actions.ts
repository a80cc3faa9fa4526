/*
 * Registers the changes that staff make to a single order: taking it, giving it to a driver,
 * setting it to await pick-up, assigning a car, writing notes and completing a handover. Each
 * route finds the order by the orderId in the body, changes it in place and answers ok. An order
 * has separate drivers for pick-up and return, and the order type decides which one is written.
 */
import type { Api, Call } from '../core/api.ts'
import { ok, refuse } from '../core/reply.ts'
import { staff, type Staff } from '../core/staff.ts'
import { cars } from '../firm/cars.ts'
import { completeHandover, requireOrder } from './lifecycle.ts'
import { isOpen, PICK_UP, RETURN, OrderStatus, type Order } from './order.ts'
import { assignedCar } from './seed.ts'

export const UPDATE = 'system:order:update'
export const MATCHED_BY_HAND = 8

const orderIn = ({ tenant, body }: Call) => requireOrder(tenant, body.orderId)

function requireOpen(order: Order, orderType: number) {
  if (!isOpen({ orderType, status: order.status })) refuse('当前订单状态不允许此操作')
  return order
}

/**
 * The open check runs before any field is written, so a refused order stays untouched.
 */
function appoint(order: Order, orderType: number, { id, nickname }: Staff) {
  Object.assign(
    requireOpen(order, orderType),
    orderType === PICK_UP
      ? { userId: id, nickName: nickname }
      : { returnUserId: id, returnNickName: nickname },
  )
}

/** What staff do to an order from the task list. */
export function orderActionRoutes(api: Api) {
  const action = (method: 'post' | 'put', name: string, change: (order: Order, call: Call) => unknown) =>
    api[method](`/app/order${name}`, UPDATE, (call) => {
      change(orderIn(call), call)
      return ok()
    })

  action('post', '/grabOrder', (order, { body, user }) => {
    const orderType = Number(body.grabOrderType)
    // appoint overwrites a driver without asking, so a taken order must be caught here;
    // dispatching skips this and may replace the driver.
    if ((orderType === PICK_UP ? order.userId : order.returnUserId) !== null) refuse('该订单已被其他司机接单')
    appoint(order, orderType, user)
  })

  action('put', '/dispatchOrder', (order, { body, tenant }) => {
    // Anything but RETURN counts as a pick-up.
    const orderType = Number(body.orderType) === RETURN ? RETURN : PICK_UP
    const driverId = orderType === PICK_UP ? body.userId : body.returnUserId
    appoint(order, orderType, staff(tenant).find(driverId) ?? refuse('请选择司机'))
  })

  action('put', '/on_site', (order) => {
    if (requireOpen(order, PICK_UP).carId === null) refuse('该订单尚未分配车辆')
    order.status = OrderStatus.awaitingPickUp
  })

  action('put', '/operator', (order, { body, tenant }) => {
    const car =
      cars(tenant).rows.find(({ carNumber }) => carNumber === body.carNumber) ?? refuse('车辆不存在')
    Object.assign(requireOpen(order, PICK_UP), assignedCar(car), { matchType: MATCHED_BY_HAND })
  })

  action(
    'put',
    '/updateOnSiteNodes',
    (order, { body }) => (order.onSiteNotes = String(body.onSiteNotes ?? '')),
  )
  // Sending the same handover twice changes nothing the second time, as the status has already
  // been reached.
  action('put', '/updateQuStatus', (order, { tenant }) => completeHandover(tenant, order.orderId, 'pickUp'))
  action('put', '/updateReturnStatus', (order, { tenant }) =>
    completeHandover(tenant, order.orderId, 'return'),
  )
}
