import { BillStatus } from '@/domain/erp/erpAudit'
import { getErpVisibleSummaryTotal } from '@/domain/permission/erp'
import { toNumber } from '@/domain/values'
import { attempt } from '@/utils/attempt'
import { isRefusal } from '@/utils/request'
import type { BillApi } from './billApi'
import { financePaymentApi, financeReceiptApi } from './financeApi'
import { maintenanceOutApi } from './maintenanceOutApi'
import { purchaseOrderApi } from './purchaseApi'
import { saleOrderApi } from './saleApi'
import { stockCheckApi, stockInApi, stockMoveApi, stockOutApi } from './stockApi'

/** Purchase-in and sale-out bills are not counted. */
const counted = {
  purchase: purchaseOrderApi,
  sale: saleOrderApi,
  receipt: financeReceiptApi,
  payment: financePaymentApi,
  repair: maintenanceOutApi,
  stockIn: stockInApi,
  stockOut: stockOutApi,
  stockMove: stockMoveApi,
  stockCheck: stockCheckApi,
}

type Kind = keyof typeof counted
/** A count is missing when its read has failed, and null when it was refused. */
type Counts = Partial<Record<Kind, number | null>>
export type ErpTodoSummary = Counts & { stock?: number; total?: number }

async function countUnaudited(api: BillApi) {
  const page = await attempt(api.list({ pageNo: 1, pageSize: 1, status: BillStatus.unaudited }))
  if (page.ok) return toNumber(page.value?.total)
  return isRefusal(page.error) ? null : undefined
}

/** The sum of the counts that the server lets the user know; none while one of them is missing. */
function sumUp(counts: Counts, kinds: readonly string[]) {
  const known = kinds.filter((key) => counts[key as Kind] !== null).map((key) => ({ key }))
  return known.length > 0 ? getErpVisibleSummaryTotal(counts, known) : undefined
}

/** The unaudited bills of each kind. It never rejects. */
export async function getErpTodoSummary(): Promise<ErpTodoSummary> {
  const entries = Object.entries(counted).map(async ([key, api]) => [key, await countUnaudited(api)])
  const counts: Counts = Object.fromEntries(await Promise.all(entries))
  return {
    ...counts,
    stock: sumUp(counts, ['stockIn', 'stockOut', 'stockMove', 'stockCheck']),
    total: sumUp(counts, Object.keys(counted)),
  }
}
