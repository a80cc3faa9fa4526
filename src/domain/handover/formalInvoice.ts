import type { Check } from '@/domain/checks'
import { isBlank, sumOf, toNumber, toText, type Id } from '@/domain/values'
import { tr } from '@/locales'

export interface FormalInvoiceItem {
  itemConfigId: number
  description: string
  /** Whole yen, consumption tax included. */
  amount: number
}

export interface FormalInvoiceApplication {
  returnFormId: number
  recipientName: string
  items: FormalInvoiceItem[]
}

const Approval = { pending: 0, approved: 2, rejected: 3 }
const Sending = { sent: 1, failed: 2 }

/** The tax invoice of a return record, which the server reviews, numbers and sends. */
export interface FormalInvoice {
  approvalStatus?: number | string | null
  sendStatus?: number | string | null
  recipientName?: string | null
  totalAmount?: number | null
  invoiceNo?: string | null
  reviewRemark?: string | null
  pdfUrl?: string | null
}

export interface InvoiceItemConfig {
  id: number
  itemName: string
}

/** A row of the application as it is typed. */
export interface InvoiceRow {
  itemConfigId: Id
  description: string
  amount: string
}

export interface InvoiceEntry {
  returnFormId: Id
  recipientName: string
  items: InvoiceRow[]
}

const TAX_PERCENT = 10

export const blankInvoiceRow = (): InvoiceRow => ({ itemConfigId: '', description: '', amount: '' })

const toAmount = ({ amount }: InvoiceRow) => Math.max(Math.floor(toNumber(amount)), 0)

/** The tax is taken out of the total once, not row by row, and rounded down. */
export function splitTax(items: readonly InvoiceRow[]) {
  const totalAmount = sumOf(items, toAmount)
  const taxAmount = Math.floor((TAX_PERCENT * totalAmount) / (100 + TAX_PERCENT))
  return { totalAmount, taxAmount, subtotalAmount: totalAmount - taxAmount }
}

/** By its place, as rows have no name of their own. */
const rowChecks = (index: number): Check<InvoiceEntry>[] => [
  {
    fails: ({ items }) => isBlank(items[index]?.itemConfigId),
    text: () => tr('项目名称不能为空'),
    anchor: `${index}.itemConfigId`,
  },
  {
    fails: ({ items }) => !items[index] || toAmount(items[index]) === 0,
    text: () => tr('项目金额必须大于0'),
    anchor: `${index}.amount`,
  },
]

export const invoiceChecks = ({ items }: InvoiceEntry): Check<InvoiceEntry>[] => [
  { fails: ({ returnFormId }) => !returnFormId, text: () => tr('还车登记不存在') },
  { fails: () => items.length === 0, text: () => tr('请至少填写一条项目') },
  ...items.flatMap((_, index) => rowChecks(index)),
]

export const buildApplication = (entry: InvoiceEntry): FormalInvoiceApplication => ({
  returnFormId: Number(entry.returnFormId),
  recipientName: entry.recipientName.trim(),
  items: entry.items.map((row) => ({
    itemConfigId: Number(row.itemConfigId),
    description: row.description,
    amount: toAmount(row),
  })),
})

interface Customer {
  customerName?: string | null
  customerContact?: string | null
}

export const getFormalInvoiceRecipientName = (order: Customer | null, record: Customer | null): string =>
  order?.customerName || order?.customerContact || record?.customerName || record?.customerContact || ''

export function getFormalInvoiceStatusLabel({ approvalStatus, sendStatus }: FormalInvoice): string {
  const status = isBlank(approvalStatus) ? null : Number(approvalStatus)
  if (status === Approval.pending) return tr('待审核')
  if (status === Approval.rejected) return tr('已拒绝')
  if (status !== Approval.approved) return tr('未生成')
  if (Number(sendStatus) === Sending.failed) return tr('已通过，发送失败')
  return Number(sendStatus) === Sending.sent ? tr('已通过，已发送') : tr('已通过')
}

/** Empty until the invoice is approved and issued. */
export const getInvoicePdfUrl = (invoice?: FormalInvoice | null): string =>
  Number(invoice?.approvalStatus) === Approval.approved ? toText(invoice?.pdfUrl).trim() : ''
