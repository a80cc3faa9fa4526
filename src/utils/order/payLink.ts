import { genderPayLink } from '@/api/order'
import { listPaymentOrder } from '@/api/order/orderHttpApi'
import { parseDate } from '@/domain/dates'
import {
  isExpired,
  PaymentStatus,
  statusText,
  type PayLink,
  type PayLinkRequest,
  type PaymentOrder,
} from '@/domain/order/payment'
import { toText, type Id } from '@/domain/values'
import { fillIn, tr } from '@/locales'
import { copyText } from '@/platform/clipboard'
import { showToast, withLoading } from '@/platform/feedback'
import { attempt, tellFailure } from '@/utils/attempt'
import { serverNow } from '@/utils/clock'
import { hasReason, isUnanswered, orIfRefused } from '@/utils/request'

const { pending, paid, closed } = PaymentStatus

/** By a request whose answer was lost: the payments that its order had before. */
const unanswered = new Map<string, Id[]>()

const isFor = (request: PayLinkRequest) => (payment: PaymentOrder) =>
  payment.orderId === request.orderId &&
  payment.amount === Number(request.amountValue) &&
  payment.currency === request.currency &&
  payment.description === request.description &&
  toText(payment.remark) === toText(request.remark)

const linkOf = ({ paymentUrl, paymentSessionExpiryTime }: PayLink) => ({
  paymentUrl,
  paymentSessionExpiryTime,
})

async function findOrMake(
  request: PayLinkRequest,
  expired?: Partial<PaymentOrder>,
): Promise<Partial<PaymentOrder>> {
  // Who may not read payments may make one all the same. A renewal has to know what became of the expired one.
  const read = listPaymentOrder({ orderId: request.orderId, pageNum: 1, pageSize: 50 })
  const { rows } = await (expired ? read : orIfRefused(read, { rows: [] }))
  const key = JSON.stringify(request)
  const earlier = unanswered.get(key)
  unanswered.delete(key)
  const made = earlier && rows.filter(isFor(request)).find(({ id }) => !earlier.includes(id))
  const findBy = (name: 'paymentUrl' | 'id') =>
    rows.find((payment) => payment[name] && payment[name] === expired?.[name])
  // By its link first: one that was renewed belongs to another payment than the row that shows it.
  const standing = made ?? findBy('paymentUrl') ?? findBy('id')
  if (standing) {
    const { status, paymentUrl, paymentSessionExpiryTime } = standing
    if (status === paid || (status === closed && expired?.status !== closed)) return { status }
    if (!isExpired(standing, serverNow())) return { status, paymentUrl, paymentSessionExpiryTime }
    // One like it that was made before it had expired is another charge of the same amount.
    const isRenewal = (row: PaymentOrder) =>
      isFor(request)(row) && parseDate(row.createTime) >= parseDate(paymentSessionExpiryTime)
    if (rows.some((row) => row.status === paid && isRenewal(row))) return { status: paid }
    const payable = rows.find(
      (row) => row.status === pending && isRenewal(row) && !isExpired(row, serverNow()),
    )
    if (payable?.paymentUrl) return linkOf(payable)
  }

  const reply = await attempt(genderPayLink(request))
  if (reply.ok) return linkOf(reply.value)
  const ids = rows.map(({ id }) => id)
  if (isUnanswered(reply.error)) unanswered.set(key, ids)
  throw reply.error
}

/**
 * Gives what is new of a payment: a payable link, in place of that of the `expired` one if there is one. There is
 * none, after a toast, once the payment has been paid or closed. None is made, either, where an earlier try got
 * through and only its answer was lost.
 */
export async function requestPayLink(request: PayLinkRequest, expired?: Partial<PaymentOrder>) {
  const found = await attempt(findOrMake(request, expired))
  const news = found.value ?? {}
  const { paymentUrl, status } = news
  if (paymentUrl) return news
  const failed = tr('生成支付链接失败')
  if (!found.ok) tellFailure(found, failed, hasReason(found.error) ? 'network' : 'all')
  else if (status === undefined) showToast(failed)
  else showToast(fillIn(tr('款项已变为“{status}”，未生成新链接'), { status: statusText(status) }))
  return { status }
}

export const renewPayLink = (request: PayLinkRequest, expired: Partial<PaymentOrder>) =>
  withLoading(tr('链接已过期，重新生成中...'), () => requestPayLink(request, expired))

/** Copies the link of a payment that may still be on its way. Where it has none, the user has been told so. */
export function copyPayLink(payable: Promise<PayLink | undefined>) {
  const link = payable.then((payment) => payment?.paymentUrl || Promise.reject(new Error('There is no link')))
  return copyText(link).then(
    () => showToast(tr('复制成功'), { icon: 'success' }),
    async () => (await payable)?.paymentUrl && showToast(tr('复制失败')),
  )
}
