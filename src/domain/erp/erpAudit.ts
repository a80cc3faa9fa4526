import { isBlank, toArray, type MaybeId } from '@/domain/values'
import { tr } from '@/locales'
import type { ErpFooterAction, ErpTag } from './display'
import type { ErpBill, ErpBillItem } from './records'

export const BillStatus = { unaudited: 10, audited: 20 } as const

export const auditTag = (status: unknown): ErpTag =>
  status === BillStatus.audited
    ? { label: tr('已审核'), type: 'success' }
    : { label: tr('未审核'), type: 'warning' }

// How far other bills have brought a bill: what is delivered, and what is paid. Undefined, they are left out when two
// bills are compared.
const progress = { inCount: undefined, outCount: undefined, returnCount: undefined }
const settled = { paymentPrice: undefined, receiptPrice: undefined, refundPrice: undefined }

/** What an audit decides on: the bill without its progress and its products' stock, which other bills move. */
export const auditedContent = (bill: ErpBill) => ({
  ...bill,
  ...progress,
  ...settled,
  // A row of a count keeps the stock that it was counted against, and a row of a payment its own amount.
  items: toArray<ErpBillItem>(bill.items).map((item) => ({
    ...item,
    ...progress,
    stockCount: isBlank(item.actualCount) ? undefined : item.stockCount,
  })),
})

export function buildAuditFooterActions(id: MaybeId, status: unknown, loading: boolean): ErpFooterAction[] {
  if (!id) return []
  return status === BillStatus.audited
    ? [{ key: 'reverse-audit', label: '反审核', type: 'warning', plain: true, loading }]
    : [{ key: 'approve', label: '审核通过', type: 'primary', loading }]
}

export function resolveAuditStatusByAction(action?: Pick<ErpFooterAction, 'key'>) {
  if (action?.key === 'approve') return BillStatus.audited
  return action?.key === 'reverse-audit' ? BillStatus.unaudited : null
}
