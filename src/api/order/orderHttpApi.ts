import { readCode } from '@/domain/order/normalize'
import type { PaymentOrder } from '@/domain/order/payment'
import { withListDefaults, type RentalOrderQuery } from '@/domain/order/query'
import type { Id } from '@/domain/values'
import { http, type PageQuery } from '@/utils/request'
import { requestOrders } from './replies'

export {
  dispatchOrder,
  getGrabOrder,
  getOrderDetail,
  updateOnSiteNodes,
  updateOnSiteOrder,
  updateOperatorOrder,
  updateQuStatus,
  updateReturnStatus,
} from './tasks'

// For searches: unlike the task list's calls, these tell a row's task from its status alone
// and leave the counters as they came.
export const listOrder = (query: RentalOrderQuery) =>
  requestOrders('/app/order/list', withListDefaults(query, new Date()))
export const getOrderPool = (query: RentalOrderQuery) => requestOrders('/app/order/pool', query)

export interface PaymentOrderQuery extends PageQuery {
  paymentNo?: string | null
  orderId?: string | null
  status?: number | null
  userIds?: Id[]
}

export async function listPaymentOrder(params: PaymentOrderQuery) {
  const reply = await http.page<PaymentOrder>('/form/paymentOrder/list', { params })
  return { ...reply, rows: reply.rows.map((row) => ({ ...row, status: readCode(row.status) })) }
}
