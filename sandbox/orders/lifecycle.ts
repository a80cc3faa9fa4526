import type { Tenant } from '../core/collection.ts'
import { refuse } from '../core/reply.ts'
import { timeText } from '../core/time.ts'
import { cars } from '../firm/cars.ts'
import { OrderStatus } from './order.ts'
import { assignedCar, orders } from './seed.ts'

const IDLE = 0
const RENTED = 2

export const findOrder = (tenant: Tenant, orderNo: unknown) =>
  orders(tenant).rows.find(({ orderId }) => orderId === orderNo)

export const requireOrder = (tenant: Tenant, orderNo: unknown) =>
  findOrder(tenant, orderNo) ?? refuse('订单不存在')

/** A pick-up or a return moves its order on and its car with it. An order already past that step stays as it is. */
export function completeHandover(
  tenant: Tenant,
  orderNo: unknown,
  handover: 'pickUp' | 'return',
  time = timeText(),
) {
  const order = requireOrder(tenant, orderNo)
  const isPickUp = handover === 'pickUp'
  const status = isPickUp ? OrderStatus.awaitingReturn : OrderStatus.done
  if (order.status >= status) return order
  const car = cars(tenant).find(order.carId)
  if (car) car.status = isPickUp ? RENTED : IDLE
  return Object.assign(order, { status }, isPickUp ? { realStartTime: time } : { realEndTime: time })
}

/** A rental under way goes on with another car, and the old one is free again. */
export function swapCar(tenant: Tenant, orderNo: unknown, carId: unknown) {
  const order = requireOrder(tenant, orderNo)
  if (order.status !== OrderStatus.awaitingReturn) return
  const oldCar = cars(tenant).find(order.carId)
  if (oldCar) oldCar.status = IDLE
  Object.assign(order, assignedCar(cars(tenant).update(carId, { status: RENTED })))
}
