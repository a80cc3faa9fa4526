import type { ErpBill } from '@/domain/erp/records'
import type { StockBillConfig } from '@/domain/erp/stockBill'
import { billFacts } from '../billFacts'

export function stockFigures({ totalCountLabel }: StockBillConfig, bill: ErpBill) {
  const { amount, quantity } = billFacts(bill)
  return [amount, { ...quantity, label: totalCountLabel }]
}
