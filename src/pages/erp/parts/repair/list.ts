import { formatDateTime } from '@/domain/erp/display'
import { auditTag } from '@/domain/erp/erpAudit'
import { customer, partnerName } from '@/domain/erp/partners'
import { repairTag, repairTypeOptions } from '@/domain/erp/repair'
import { spaced, tr } from '@/locales'
import { usePage } from '@/platform/pages'
import { creatorOf, repairFigures } from '../billFacts'
import type { BillListing } from '../list/billListing'
import { billFiltersOfRoute, partnerFilter, statusFilter } from '../list/filters'
import { repairOuts } from './kinds'

export function repairList(): BillListing {
  const partner = customer()
  // Unlike in the other filters, 0 is a choice here: internal repairs.
  const source = Number(usePage().query.source)
  return {
    kind: repairOuts(),
    title: tr('维修管理'),
    unit: tr('条维修出库'),
    searchText: tr('搜索维修出库单号'),
    filters: [
      { name: 'source', label: tr('维修类型'), options: repairTypeOptions() },
      statusFilter(),
      partnerFilter(partner),
    ],
    initial: { ...billFiltersOfRoute(partner.idField), source: Number.isFinite(source) ? source : null },
    cardOf: (bill) => ({
      subtitle: partnerName(partner, bill),
      tags: [repairTag(bill.source), auditTag(bill.status)],
      meta: [bill.carNumber || tr('未关联车辆'), formatDateTime(bill.outTime, '--'), creatorOf(bill)],
      products: bill.productNames || tr('暂无耗材信息'),
      figures: repairFigures(bill),
      note: spaced(tr('维修单号：'), bill.orderNo || tr('暂无关联单号')),
    }),
  }
}
