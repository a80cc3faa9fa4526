import { listWarehouseSimple, partnerLists } from '@/api/erp/erpSimpleListApi'
import { auditTag, BillStatus } from '@/domain/erp/erpAudit'
import type { Partner } from '@/domain/erp/partners'
import type { ErpOption } from '@/domain/erp/records'
import { toNumber, type MaybeId } from '@/domain/values'
import { tr } from '@/locales'
import { usePage } from '@/platform/pages'

/** By query key. The request function leaves out the empty ones. */
export type FilterValues = Record<string, MaybeId>

export interface ListFilter {
  /** Its key in the query. */
  name: string
  label: string
  /** Fixed, or asked for; a filter without options is hidden. */
  options: ErpOption[] | (() => Promise<ErpOption[]>)
  /** Makes it a searchable field instead of a row of chips. */
  select?: { placeholder: string; searchPlaceholder: string; emptyText: string }
}

export const statusFilter = (): ListFilter => ({
  name: 'status',
  label: tr('审核状态'),
  options: Object.values(BillStatus).map((id) => ({ id, name: auditTag(id).label })),
})

export const partnerFilter = (partner: Omit<Partner, 'chooseText' | 'missingText'>): ListFilter => ({
  name: partner.idField,
  label: partner.label,
  options: partnerLists[partner.type],
  select: {
    placeholder: partner.allText,
    searchPlaceholder: partner.searchText,
    emptyText: partner.noOptionsText,
  },
})

export const warehouseFilter = (): ListFilter => ({
  name: 'warehouseId',
  label: tr('仓库'),
  options: listWarehouseSimple,
})

/** An id or a status from the route; anything else filters nothing. */
export const routeNumber = (name: string) => toNumber(usePage().query[name]) || null

/** The number, the status and the named ids that a bill list is opened with. */
export const billFiltersOfRoute = (...idNames: string[]): FilterValues => ({
  no: usePage().query.no,
  ...Object.fromEntries(['status', ...idNames].map((name) => [name, routeNumber(name)])),
})
