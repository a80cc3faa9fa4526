import { formatCurrency } from '@/domain/erp/display'
import type { ErpBill } from '@/domain/erp/records'
import { tr } from '@/locales'
import { billFacts } from '../billFacts'

export function repairFigures(bill: ErpBill) {
  const { amount, quantity } = billFacts(bill)
  return [amount, quantity, { label: tr('已收金额'), value: formatCurrency(bill.receiptPrice) }]
}
