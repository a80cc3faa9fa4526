import type { Check } from '@/domain/checks'
import { decimal } from './checks'
import { toEditInputValue } from './erpBillEdit'
import type { ErpBill } from './records'

/** What a bill that receives or issues goods at a price holds beside its rows. */
export interface Charges {
  discountPercent: string
  otherPrice: string
  remark: string
  /** No control changes it: it goes back as it was loaded. */
  fileUrl: string
}

/** `discountPercent` starts at 100 here, and at 0 on an order. */
export const toCharges = (bill: ErpBill): Charges => ({
  discountPercent: toEditInputValue(bill.discountPercent, '100'),
  otherPrice: toEditInputValue(bill.otherPrice, '0'),
  remark: bill.remark ?? '',
  fileUrl: bill.fileUrl ?? '',
})

export const chargeNumbers: Check<Charges>[] = [
  decimal('discountPercent', '优惠率(%)'),
  decimal('otherPrice', '其它金额'),
]
