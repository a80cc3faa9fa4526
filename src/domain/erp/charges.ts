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

/** For `validateNumbers`. */
export const chargeNumbers = ({ discountPercent, otherPrice }: Charges) => [
  { label: '优惠率(%)', text: discountPercent },
  { label: '其它金额', text: otherPrice },
]
