/*
 * Builds payment orders and seeds their collection. issuePayment makes a pending row from a bill,
 * a serial number, a creator and a time; the seed calls it with times in the past and lays each
 * outcome over the result. The route that creates payments calls it with the current time, so both
 * kinds of row have the same shape.
 */
import { createHash } from 'node:crypto'
import { defineCollection, type NewRow } from '../core/collection.ts'
import { demoAccounts } from '../core/staff.ts'
import { timeText } from '../core/time.ts'
import { orderNumber } from './seed.ts'

export const PaymentStatus = { pending: 0, paid: 1, failed: 2, closed: 3, lapsed: 4 }

const MINUTE = 60_000
const LINK_LIFETIME = 60 * MINUTE

interface Bill {
  orderId: string
  amount: number
  currency: string
  description: string
  remark: string
}

export interface PaymentOrder extends Bill {
  id: number
  paymentNo: string
  status: number
  antomPaymentId: string
  failReason: string
  paymentUrl: string
  paymentSessionExpiryTime: string
  createTime: string
  createBy: number
  createByName: string
}

/** A payment order that waits for the customer. Its link is as long as a gateway's, and leads nowhere. */
export function issuePayment(
  serial: number,
  bill: Bill,
  creator: { id: number; nickname: string },
  time = Date.now(),
): NewRow<PaymentOrder> {
  const createTime = timeText(time)
  // Takes the first eight digits of createTime and pads the serial to at least four: 7 becomes
  // 0007, and 12345 keeps its five digits.
  const paymentNo = `PAY${createTime.replace(/\D/g, '').slice(0, 8)}${String(serial).padStart(4, '0')}`
  // The same number and time give the same session. base64url has no characters that would need
  // escaping in the link's query.
  const session = createHash('sha256').update(`${paymentNo}/${time}`).digest('base64url')
  return {
    ...bill,
    paymentNo,
    status: PaymentStatus.pending,
    antomPaymentId: '',
    failReason: '',
    paymentUrl: `https://checkout.example.com/pay?no=${paymentNo}&session=${session}`,
    paymentSessionExpiryTime: new Date(time + LINK_LIFETIME).toISOString(),
    createTime,
    createBy: creator.id,
    createByName: creator.nickname,
  }
}

const { paid, failed, closed, lapsed } = PaymentStatus

/**
 * Without an outcome the payment stays pending. With links that last 60 minutes, the one for order
 * 7 ran out 240 minutes before seeding, and the one for order 3 has 55 minutes left.
 */
const history: [order: number, amount: number, item: string, minutesAgo: number, Partial<PaymentOrder>?][] = [
  [17, 18_000, '駐車違反金', 20_000, { status: lapsed }],
  [15, 20_000, '休業補償（NOC）', 7_000, { status: closed, failReason: '客户改为现金支付' }],
  [14, 3_260, 'ETC利用料', 5_600, { status: failed, failReason: '发卡行拒绝了这笔交易' }],
  [13, 6_400, '燃料代,ETC利用料', 2_800, { status: paid, antomPaymentId: '2026194010800100188' }],
  [7, 7_700, '延長料金', 300],
  [3, 1_500, 'ETC利用料', 5],
]

export const paymentOrders = defineCollection<PaymentOrder>('paymentOrders', () =>
  history.map(([order, amount, description, minutesAgo, outcome], index) => {
    const bill = { orderId: orderNumber(order), amount, currency: 'JPY', description, remark: '已与客户确认' }
    const creator = index % 2 ? demoAccounts.manager : demoAccounts.admin
    return { ...issuePayment(index + 1, bill, creator, Date.now() - minutesAgo * MINUTE), ...outcome }
  }),
)
