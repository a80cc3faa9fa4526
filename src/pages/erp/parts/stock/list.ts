import { listWarehouseSimple } from '@/api/erp/erpSimpleListApi'
import type { PartnerFields } from '@/domain/erp/partners'
import { stockPartnerName } from '@/domain/erp/stockBill'
import { spaced, tr } from '@/locales'
import { creatorOf, stockFigures } from '../billFacts'
import { goodsCard, type BillListing } from '../list/billListing'
import { billFiltersOfRoute, partnerFilter, routeNumber, statusFilter } from '../list/filters'
import { stockBillsOfRoute } from './kinds'

/** Here the partner's texts stay Chinese in every language. */
function partnerChoice(partner: PartnerFields) {
  const { label } = partner
  const texts = { allText: `全部${label}`, searchText: `搜索${label}`, noOptionsText: `暂无可选${label}` }
  return partnerFilter({ ...partner, ...texts })
}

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
