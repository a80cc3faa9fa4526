import { required, type Check } from '@/domain/checks'
import { parseDate } from '@/domain/dates'
import { toText, type Id } from '@/domain/values'
import { tr } from '@/locales'

/** What a payment link is made from. */
export interface PayLinkRequest {
  amountValue: number | string
  currency: string
  orderId: string
  description: string
  remark?: string
}

export interface PayLink {
  paymentUrl?: string
  paymentSessionExpiryTime?: string | number | null
}

/** The payment order behind a link. */
export interface PaymentOrder extends PayLink {
  id: Id
  paymentNo: string
  status: number
  orderId: string
  antomPaymentId?: string
  amount: number
  currency: string
  description: string
  remark?: string
  createTime?: string
  createByName?: string
  failReason?: string
}

export const PaymentStatus = { pending: 0, paid: 1, failed: 2, closed: 3, lapsed: 4 } as const

const GREY = '#94a3b8'

/** By status code. */
export const paymentStatuses = [
  { text: () => tr('待支付'), color: '#f59e0b' },
  { text: () => tr('支付成功'), color: '#10b981' },
  { text: () => tr('支付失败'), color: '#ef4444' },
  { text: () => tr('已关闭'), color: GREY },
  { text: () => tr('已失效'), color: GREY },
]

export const statusText = (status: number) => paymentStatuses[status]?.text() ?? tr('未知')
export const statusColor = (status: number) => paymentStatuses[status]?.color ?? GREY

/** Goes by the link's own time, not by the status; a time that cannot be read has passed. */
export const isExpired = ({ paymentSessionExpiryTime }: PayLink, now: number) =>
  !(parseDate(paymentSessionExpiryTime).getTime() > now)

/** "5000 JPY" */
export const amountText = ({ amount, currency }: Partial<PaymentOrder>) =>
  `${toText(amount)} ${toText(currency)}`.trim()

export const currencyOptions = ['JPY', 'CNY', 'USD', 'KRW'].map((value) => ({ value, label: value }))

export interface PayLinkForm {
  orderId: string
  amountValue: string
  currency: string
  /** Names of billing items, in the order they were ticked. */
  billType: string[]
  remark: string
}

export const blankPayLinkForm = (orderId = ''): PayLinkForm => ({
  orderId,
  amountValue: '',
  currency: 'JPY',
  billType: [],
  remark: '',
})

export const payLinkChecks: Check<PayLinkForm>[] = [
  required('amountValue', () => tr('请输入金额')),
  required('currency', () => tr('请选择货币类型')),
  required('billType', () => tr('请选择账单描述')),
  required('remark', () => tr('请输入账单描述')),
]
