/*
 * Defines the vouchers and refunds that belong to an order, with one sample of each. Both are
 * older families, served under the older paths and verbs, and both can be looked up by order.
 */
import type { Tenant } from '../core/collection.ts'
import { dayAt } from '../core/time.ts'
import { samplePhoto } from '../files/samples.ts'
import { orders } from '../orders/seed.ts'
import { defineFamily, filedBy, FormStatus } from './family.ts'

/**
 * Takes the row id of an order and copies its orderId and car, so that the by-order lookup finds
 * the record.
 */
function filedFor(tenant: Tenant, order: number, time: string, status: number) {
  const { orderId, carId, carNumber } = orders(tenant).require(order)
  return { orderId, carId, carNumber, ...filedBy('driver2', time, status) }
}

export const vouchers = defineFamily({
  name: 'voucher',
  formType: 13,
  isOlder: true,
  hasOrderLookup: true,
  // The sums have to agree: the items 3300 + 1700 and the payments 3000 + 2000 both make the total
  // of 5000.
  seed: (tenant) => [
    {
      ...filedFor(tenant, 14, dayAt(-9, '16:20'), FormStatus.approved),
      payVoucherDetails: [
        { label: '租金类', projectType: 0, projectContent: '延長 3時間', projectMoney: 3300 },
        { label: '代缴类', projectType: 1, projectContent: '高速料金', projectMoney: 1700 },
      ],
      totalMoney: 5000,
      payDetails: [
        { label: '现金 cash', payType: 1, amount: 3000, currency: 'JPY' },
        { label: 'QR', payType: 2, amount: 2000, currency: 'JPY' },
      ],
      payPhoto: [samplePhoto(tenant, 'receipt', 1)],
    },
  ],
})

export const refunds = defineFamily({
  name: 'refund',
  formType: 15,
  isOlder: true,
  hasOrderLookup: true,
  // Filed for the same order as the voucher, 25 minutes later, so that one order shows both.
  seed: (tenant) => [
    {
      ...filedFor(tenant, 14, dayAt(-9, '16:45'), FormStatus.approved),
      totalMoney: 1100,
      refundType: 1,
      refundReason: 'チャイルドシート未使用',
      refundPhoto: [samplePhoto(tenant, 'receipt', 3)],
    },
  ],
})
