import { formatCurrency } from '@/domain/erp/display'
import { partnerName } from '@/domain/erp/partners'
import { spaced } from '@/locales'
import { billFacts } from '../billFacts'
import { goodsCard, type BillListing } from '../list/billListing'
import { partnerFilter, statusFilter } from '../list/filters'
import type { FulfilmentKind } from './kinds'

export function fulfilmentList(kind: FulfilmentKind): BillListing {
  const { partner, rules, settledField, texts } = kind
  return {
    kind,
    title: texts.listTitle,
    unit: texts.unit,
    searchText: texts.search,
    filters: [statusFilter(), partnerFilter(partner)],
    cardOf(bill) {
      const { amount, quantity } = billFacts(bill)
      const settled = { label: texts.settled, value: formatCurrency(bill[settledField]) }
      return {
        ...goodsCard(bill, bill[rules.timeField]),
        subtitle: partnerName(partner, bill),
        figures: [amount, quantity, settled],
        note: spaced(texts.linkedOrder, bill.orderNo || texts.noLinkedOrder),
      }
    },
  }
}
