import { BillStatus } from '@/domain/erp/erpAudit'
import { ERP_PERMISSIONS, getErpVisibleSummaryTotal } from '@/domain/permission/erp'
import { toNumber } from '@/domain/values'
import { attempt } from '@/utils/attempt'
import { hasErpPermi } from '@/utils/permission/erp'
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
/** A count whose read failed or was refused is missing, and so is a sum without it. */
type Counts = Partial<Record<Kind, number>>
export type ErpTodoSummary = Counts & { stock?: number; total?: number }

const stockKinds = ['stockIn', 'stockOut', 'stockMove', 'stockCheck'] as const

async function countUnaudited(api: BillApi) {
  const page = await attempt(api.list({ pageNo: 1, pageSize: 1, status: BillStatus.unaudited }))
  return page.ok ? toNumber(page.value?.total) : undefined
}

/** The unaudited bills of each kind. It never rejects. */
export async function getErpTodoSummary(): Promise<ErpTodoSummary> {
  const entries = Object.entries(counted).map(async ([key, api]) => [key, await countUnaudited(api)])
  const counts: Counts = Object.fromEntries(await Promise.all(entries))
  return {
    ...counts,
    stock: getErpVisibleSummaryTotal(
      counts,
      stockKinds.flatMap((key) => (hasErpPermi(ERP_PERMISSIONS[`${key}Query`]) ? { key } : [])),
    ),
    total: getErpVisibleSummaryTotal(
      counts,
      Object.keys(counted).map((key) => ({ key })),
    ),
  }
}
