import { listAccountSimple } from '@/api/erp/erpSimpleListApi'
import { formatDateTime } from '@/domain/erp/display'
import { auditTag } from '@/domain/erp/erpAudit'
import { partnerName } from '@/domain/erp/partners'
import { spaced, tr } from '@/locales'
import type { BillListing } from '../list/billListing'
import { billFiltersOfRoute, partnerFilter, statusFilter } from '../list/filters'
import { financeFigures, financeUserOf } from './facts'
import type { FinanceKind } from './kinds'

const accountFilter = () => ({
  name: 'accountId',
  label: tr('账户'),
  options: listAccountSimple,
  select: { placeholder: tr('全部账户'), searchPlaceholder: tr('搜索账户'), emptyText: tr('暂无可选账户') },
})

export function financeList(kind: FinanceKind): BillListing {
  const { config, partner, texts } = kind
  return {
    kind,
    title: texts.listTitle,
    unit: texts.unit,
    searchText: texts.search,
    filters: [statusFilter(), partnerFilter(partner), accountFilter()],
    initial: billFiltersOfRoute(partner.idField, 'accountId'),
    cardOf: (bill) => ({
      subtitle: partnerName(partner, bill),
      tags: [auditTag(bill.status)],
      meta: [bill.accountName || tr('未设置账户'), formatDateTime(bill[config.timeField], '--')],
      figures: financeFigures(kind, bill),
      note: spaced(tr('财务：'), financeUserOf(bill)),
    }),
  }
}
