import { formatDateTime, type ErpInfoItem, type ErpTag } from '@/domain/erp/display'
import { auditTag } from '@/domain/erp/erpAudit'
import type { ErpBill } from '@/domain/erp/records'
import { creatorOf, productNamesOf } from '../billFacts'
import type { BillKind } from '../resource'
import type { FilterValues, ListFilter } from './filters'

/** What the card of a bill shows beside its number. See `ListCard`. */
interface BillCard {
  subtitle: string
  tags: ErpTag[]
  meta: string[]
  products?: string
  figures: ErpInfoItem[]
  note: string
}

/** What sets the list of one kind of bill apart. */
export interface BillListing {
  kind: BillKind
  title: string
  /** What the line above the cards counts: "条采购订单". */
  unit: string
  searchText: string
  filters: ListFilter[]
  /** What the filters start from. */
  initial?: FilterValues
  cardOf: (bill: ErpBill) => BillCard
}

/** What the cards of most bills of goods share. */
export const goodsCard = (bill: ErpBill, time: unknown) => ({
  tags: [auditTag(bill.status)],
  meta: [formatDateTime(time, '--'), creatorOf(bill)],
  products: productNamesOf(bill),
})
