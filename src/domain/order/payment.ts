import type { Id } from '@/domain/values'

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
