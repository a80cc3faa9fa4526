import { formatCount, formatCurrency, formatDateTime, type ErpInfoItem } from '@/domain/erp/display'
import { auditTag } from '@/domain/erp/erpAudit'
import type { ErpBill } from '@/domain/erp/records'
import type { StockBillConfig } from '@/domain/erp/stockBill'
import { tr } from '@/locales'

export const creatorOf = (bill: ErpBill) => bill.creatorName || tr('系统创建')

export const productNamesOf = (bill: ErpBill) => bill.productNames || tr('暂无产品信息')

/** The cells that the cards and details of several kinds share. */
export const billFacts = (bill: ErpBill) =>
  ({
    amount: { label: tr('单据金额'), value: formatCurrency(bill.totalPrice) },
    quantity: { label: tr('合计数量'), value: formatCount(bill.totalCount) },
    discount: { label: tr('优惠金额'), value: formatCurrency(bill.discountPrice) },
    creator: { label: tr('创建人'), value: creatorOf(bill) },
    status: { label: tr('审核状态'), value: auditTag(bill.status).label },
    created: { label: tr('创建时间'), value: formatDateTime(bill.createTime) },
  }) satisfies Record<string, ErpInfoItem>

export function repairFigures(bill: ErpBill) {
  const { amount, quantity } = billFacts(bill)
  return [amount, quantity, { label: tr('已收金额'), value: formatCurrency(bill.receiptPrice) }]
}

export function stockFigures({ totalCountLabel }: StockBillConfig, bill: ErpBill) {
  const { amount, quantity } = billFacts(bill)
  return [amount, { ...quantity, label: totalCountLabel }]
}
