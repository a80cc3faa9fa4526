import type { PayLink, PayLinkRequest } from '@/domain/order/payment'
import type { RentalOrderQuery } from '@/domain/order/query'
import { OrderStatus, type RentalOrder } from '@/domain/order/record'
import type { Checked } from '@/utils/checked'
import { apiPath, http, type ApiResponse, type CallOptions } from '@/utils/request'
import { tellLists } from '@/utils/updateItem'
import { putOrder, requestOrder, requestOrders } from './replies'

/** The back office filters by more than the task list does. */
export const listAdminOrder = <Query extends RentalOrderQuery>(query: Query) =>
  requestOrders('/admin/order/list', query, query.orderQuType)

/** By order number. */
export const getOrderByDetail = (orderId: string | null | undefined, options?: CallOptions) =>
  requestOrder(apiPath`/admin/order/by/${orderId}`, options)

const tracedChange =
  (url: string, outcome?: Partial<RentalOrder>) =>
  (order: Checked<RentalOrder>, options?: Pick<CallOptions, 'trace'>) =>
    putOrder(url, order, outcome, options)

export const adminUpdateOrder = tracedChange('/admin/order')
export const updateAdminOperatorOrder = tracedChange('/admin/order/operator')
export const updateStatusOrder = tracedChange('/admin/order/status')
export const cancelOrder = tracedChange('/admin/order/cancelOrder', { status: OrderStatus.cancelled })

export const delAdminOrder = ({ id }: Checked<RentalOrder>) =>
  tellLists('order', http.delete(apiPath`/admin/order/${id}`), { id, item: null })

/** The link comes beside `data`, not in it. */
export const genderPayLink = (payment: PayLinkRequest): Promise<ApiResponse & PayLink> =>
  http.post('/api/payment/createPaymentOrder', payment)
