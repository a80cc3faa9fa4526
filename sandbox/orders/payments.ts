/*
 * Lists payment orders and creates new ones. A request to create one first has its order and
 * amount checked, so a refusal comes before any row changes; then the order's overdue links lapse,
 * and the new pending row is inserted and its link returned.
 */
import type { Api } from '../core/api.ts'
import { contains, equals, filterRows, type Filters } from '../core/filters.ts'
import { ok, page, refuse } from '../core/reply.ts'
import { requireOrder } from './lifecycle.ts'
import { issuePayment, paymentOrders, PaymentStatus, type PaymentOrder } from './paymentSeed.ts'

const ACCESS = 'form:payment:list'

const filters: Filters<PaymentOrder> = {
  paymentNo: contains('paymentNo'),
  orderId: contains('orderId'),
  status: equals('status'),
  userIds: equals('createBy'),
}

/**
 * An expiry time that can't be parsed gives NaN, which compares as false, so such a row doesn't
 * count as overdue.
 */
const isOverdue = ({ status, paymentSessionExpiryTime }: PaymentOrder) =>
  status === PaymentStatus.pending && Date.parse(paymentSessionExpiryTime) <= Date.now()

export function paymentRoutes(api: Api) {
  api.get('/form/paymentOrder/list', ACCESS, (call) =>
    page(filterRows(paymentOrders(call.tenant).rows, filters, call).reverse(), call.query),
  )

  api.post('/api/payment/createPaymentOrder', ACCESS, ({ tenant, user, body }) => {
    const { orderId } = requireOrder(tenant, body.orderId)
    const amount = Number(body.amountValue)
    // Written as a negation so that it also catches NaN, from an amount that is absent or no
    // number; amount <= 0 would let that through.
    if (!(amount > 0)) refuse('支付金额必须大于0')
    const payments = paymentOrders(tenant)
    // A new link takes the place of those of its order that have run out.
    for (const earlier of payments.rows) {
      // A link that still runs is left pending, so an order can have more than one at a time.
      if (earlier.orderId === orderId && isOverdue(earlier)) earlier.status = PaymentStatus.lapsed
    }
    const bill = {
      orderId,
      amount,
      currency: String(body.currency),
      description: String(body.description ?? ''),
      remark: String(body.remark ?? ''),
    }
    const { paymentUrl, paymentSessionExpiryTime } = payments.insert(
      issuePayment(payments.rows.length + 1, bill, user),
    )
    return ok(null, { paymentUrl, paymentSessionExpiryTime })
  })
}
