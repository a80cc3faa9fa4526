import { flowTag } from '@/domain/erp/display'
import { partnerName } from '@/domain/erp/partners'
import { spaced, tr } from '@/locales'
import { billFacts } from '../billFacts'
import { goodsCard, type BillListing } from '../list/billListing'
import { billFiltersOfRoute, partnerFilter, statusFilter } from '../list/filters'
import type { OrderKind } from './kinds'

export function orderList(kind: OrderKind): BillListing {
  const { partner, doneField, texts } = kind
  return {
    kind,
    title: texts.listTitle,
    unit: texts.unit,
    searchText: texts.search,
    filters: [statusFilter(), partnerFilter(partner)],
    initial: billFiltersOfRoute(partner.idField),
    cardOf(order) {
      const { amount, quantity } = billFacts(order)
      const progress = { label: texts.progress, value: flowTag(order[doneField], order.totalCount).label }
      return {
        ...goodsCard(order, order.orderTime),
        subtitle: partnerName(partner, order),
        figures: [amount, quantity, progress],
        note: spaced(tr('退货：'), flowTag(order.returnCount, order[doneField]).label),
      }
    },
  }
}
