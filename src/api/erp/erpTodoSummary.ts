import { BillStatus } from '@/domain/erp/erpAudit'
import { sumOf, toNumber } from '@/domain/values'
import { attempt } from '@/utils/attempt'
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

type Counts = Record<keyof typeof counted, number>
export type ErpTodoSummary = Counts & { stock: number; total: number }

async function countUnaudited(api: BillApi) {
  const page = await attempt(api.list({ pageNo: 1, pageSize: 1, status: BillStatus.unaudited }))
  return toNumber(page.value?.total)
}

/** The unaudited bills of each kind. A list that fails or is refused counts 0, so this never rejects. */
export async function getErpTodoSummary(): Promise<ErpTodoSummary> {
  const entries = Object.entries(counted).map(async ([key, api]) => [key, await countUnaudited(api)])
  const counts = Object.fromEntries(await Promise.all(entries)) as Counts
  return {
    ...counts,
    stock: counts.stockIn + counts.stockOut + counts.stockMove + counts.stockCheck,
    total: sumOf(Object.values(counts), Number),
  }
}
