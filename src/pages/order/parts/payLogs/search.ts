/*
 * Gives a payment search its four filters, each present even when it is blank.
 */
import type { PaymentOrderQuery } from '@/api/order/orderHttpApi'

export type PaymentSearch = Required<Pick<PaymentOrderQuery, 'paymentNo' | 'orderId' | 'status' | 'userIds'>>

export const blankPaymentSearch = (): PaymentSearch => ({
  paymentNo: null,
  orderId: null,
  status: null,
  userIds: [],
})
