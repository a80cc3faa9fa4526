import { formatCurrency } from '@/domain/erp/display'
import type { ErpBill } from '@/domain/erp/records'
import { tr } from '@/locales'
import { billFacts } from '../billFacts'
import type { FinanceKind } from './kinds'

export const financeUserOf = (bill: ErpBill) => bill.financeUserName || tr('待分配')

export const financeFigures = ({ config, texts }: FinanceKind, bill: ErpBill) => [
  { label: texts.settled, value: formatCurrency(bill[config.currentPriceField]) },
  { label: texts.due, value: formatCurrency(bill.totalPrice) },
  billFacts(bill).discount,
]
