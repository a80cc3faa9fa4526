import { normalizeStatistics } from '@/domain/order/normalize'
import { withListDefaults, type RentalOrderQuery } from '@/domain/order/query'
import { OrderStatus, type RentalOrder } from '@/domain/order/record'
import type { Id } from '@/domain/values'
import type { Checked } from '@/utils/checked'
import { apiPath, http, type CallOptions } from '@/utils/request'
import { tellLists } from '@/utils/updateItem'
import { putOrder, requestOrder, requestOrders } from './replies'

export async function listOrder(query: RentalOrderQuery, options?: CallOptions) {
  const params = withListDefaults(query, new Date())
  const reply = await requestOrders('/app/order/list', params, query.orderQuType, options)
  return { ...reply, statisticsOrderVo: normalizeStatistics(reply.statisticsOrderVo, reply.total || 0) }
}

export const getOrderPool = (query: RentalOrderQuery, options?: CallOptions) =>
  requestOrders('/app/order/pool', query, query.orderQuType, options)

export const historyOrderDetail = (query: RentalOrderQuery) =>
  requestOrders('/app/order/history/detail', query, query.orderQuType)

/** By record id. */
export const getOrderDetail = (id: Id | undefined, options?: CallOptions) =>
  requestOrder(apiPath`/app/order/${id}`, { id, ...options })

/** By order number. */
export const getOrderDetailByOrderId = (orderId: string, options?: CallOptions) =>
  requestOrder(apiPath`/app/order/detail/${orderId}`, options)

export const addOrder = (order: Partial<RentalOrder>) =>
  tellLists('order', http.post('/app/order', order), {})
export const updateOrder = (order: Checked<RentalOrder>) => putOrder('/app/order', order)
export const delOrder = (id: Id) =>
  tellLists('order', http.delete(apiPath`/app/order/${id}`), { id, item: null })

/** Takes a task from the pool for the signed-in user. The pool has to be read again, whatever the answer. */
export const getGrabOrder = (task: { grabOrderType: number; orderId: string }, options?: CallOptions) =>
  http.post('/app/order/grabOrder', task, options)

export const dispatchOrder = (order: Checked<RentalOrder>) => putOrder('/app/order/dispatchOrder', order)

/** Confirms the assigned plate on site. */
export const updateOnSiteOrder = (order: Checked<RentalOrder>) =>
  putOrder('/app/order/on_site', order, { status: OrderStatus.awaitingPickUp })

/** Changes the car, which the server finds by `carNumber`. `carId` tells the lists which one that is. */
export const updateOperatorOrder = (order: Checked<RentalOrder>, carId = order.carId) =>
  putOrder('/app/order/operator', order, { carId })

/** No list shows this remark. */
export const updateOnSiteNodes = (note: { orderId: string; onSiteNotes: string }) =>
  http.put('/app/order/updateOnSiteNodes', note)

export const updateQuStatus = (order: Checked<RentalOrder>) =>
  putOrder('/app/order/updateQuStatus', order, { status: OrderStatus.awaitingReturn })
export const updateReturnStatus = (order: Checked<RentalOrder>) =>
  putOrder('/app/order/updateReturnStatus', order, { status: OrderStatus.done })
