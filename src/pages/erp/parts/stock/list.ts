import { listWarehouseSimple, partnerLists } from '@/api/erp/erpSimpleListApi'
import type { PartnerFields } from '@/domain/erp/partners'
import { stockPartnerName } from '@/domain/erp/stockBill'
import { spaced, tr } from '@/locales'
import { creatorOf, stockFigures } from '../billFacts'
import { goodsCard, type BillListing } from '../list/billListing'
import { billFiltersOfRoute, routeNumber, statusFilter, type ListFilter } from '../list/filters'
import { stockBillsOfRoute } from './kinds'

/** Not the usual `partnerFilter`: here the texts stay Chinese in every language. */
const partnerChoice = ({ type, idField, label }: PartnerFields): ListFilter => ({
  name: idField,
  label,
  options: partnerLists[type],
  select: {
    placeholder: `全部${label}`,
    searchPlaceholder: `搜索${label}`,
    emptyText: `暂无可选${label}`,
  },
})

export function stockBillList(): BillListing {
  const kind = stockBillsOfRoute()
  const { config } = kind
  const { title, partner, queryWarehouseField, queryWarehouseLabel } = config
  return {
    kind,
    title,
    unit: spaced(tr('条'), title),
    searchText: `搜索${config.noLabel}`,
    filters: [
      statusFilter(),
      ...(partner ? [partnerChoice(partner)] : []),
      { name: queryWarehouseField, label: queryWarehouseLabel, options: listWarehouseSimple },
    ],
    // The route always says `warehouseId` and `partnerId`; the server's names depend on the kind.
    initial: {
      ...billFiltersOfRoute(),
      [queryWarehouseField]: routeNumber('warehouseId'),
      ...(partner && { [partner.idField]: routeNumber('partnerId') }),
    },
    cardOf: (bill) => ({
      ...goodsCard(bill, bill[config.timeField]),
      subtitle: stockPartnerName(config, bill) || creatorOf(bill),
      figures: stockFigures(config, bill),
      note: spaced(queryWarehouseLabel, tr('筛选可快速定位')),
    }),
  }
}
