import { normalizeStatistics } from '@/domain/order/normalize'
import { withListDefaults, type RentalOrderQuery } from '@/domain/order/query'
import type { RentalOrder } from '@/domain/order/record'
import type { Id } from '@/domain/values'
import type { Checked } from '@/utils/checked'
import { apiPath, http, type CallOptions } from '@/utils/request'
import { requestOrder, requestOrders } from './replies'

export async function listOrder(query: RentalOrderQuery) {
  const reply = await requestOrders('/app/order/list', withListDefaults(query, new Date()), query.orderQuType)
  return { ...reply, statisticsOrderVo: normalizeStatistics(reply.statisticsOrderVo, reply.total || 0) }
}

export const getOrderPool = (query: RentalOrderQuery) =>
  requestOrders('/app/order/pool', query, query.orderQuType)

export const historyOrderDetail = (query: RentalOrderQuery) =>
  requestOrders('/app/order/history/detail', query, query.orderQuType)

/** By record id. */
export const getOrderDetail = (id: Id | undefined) => requestOrder(apiPath`/app/order/${id}`, { id })

/** By order number. */
export const getOrderDetailByOrderId = (orderId: string, options?: CallOptions) =>
  requestOrder(apiPath`/app/order/detail/${orderId}`, options)

export const addOrder = (order: Partial<RentalOrder>) => http.post('/app/order', order)
export const updateOrder = (order: Checked<RentalOrder>) => http.put('/app/order', order)
export const delOrder = (id: Id) => http.delete(apiPath`/app/order/${id}`)

/** Takes a task from the pool for the signed-in user. */
export const getGrabOrder = (task: { grabOrderType: number; orderId: string }, options?: CallOptions) =>
  http.post('/app/order/grabOrder', task, options)

export const dispatchOrder = (order: Checked<RentalOrder>) => http.put('/app/order/dispatchOrder', order)

/** Confirms the assigned plate on site. */
export const updateOnSiteOrder = (order: Checked<RentalOrder>) => http.put('/app/order/on_site', order)

/** Changes the car; the server finds it by `carNumber`. */
export const updateOperatorOrder = (order: Checked<RentalOrder>) => http.put('/app/order/operator', order)

export const updateOnSiteNodes = (note: { orderId: string; onSiteNotes: string }) =>
  http.put('/app/order/updateOnSiteNodes', note)

export const updateQuStatus = (order: Checked<RentalOrder>) => http.put('/app/order/updateQuStatus', order)
export const updateReturnStatus = (order: Checked<RentalOrder>) =>
  http.put('/app/order/updateReturnStatus', order)
