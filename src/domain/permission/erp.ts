import { sumOf } from '@/domain/values'

export type ErpPermission = `erp:${string}:${string}`

const VERBS = { Query: 'query', Create: 'create', Update: 'update', Audit: 'update-status' }
type Suffix = keyof typeof VERBS

function resource<Stem extends string, Used extends Suffix>(stem: Stem, name: string, suffixes: Used[]) {
  const entries = suffixes.map((suffix) => [stem + suffix, `erp:${name}:${VERBS[suffix]}`])
  return Object.fromEntries(entries) as Record<`${Stem}${Used}`, ErpPermission>
}

const bill = <Stem extends string>(stem: Stem, name: string) =>
  resource(stem, name, ['Query', 'Create', 'Update', 'Audit'])

/** `purchaseOrderAudit` is "erp:purchase-order:update-status", and so on. */
export const ERP_PERMISSIONS = {
  ...resource('product', 'product', ['Query', 'Create', 'Update']),
  ...bill('purchaseOrder', 'purchase-order'),
  ...bill('purchaseIn', 'purchase-in'),
  ...bill('saleOrder', 'sale-order'),
  ...bill('saleOut', 'sale-out'),
  ...resource('stock', 'stock', ['Query']),
  ...resource('stockRecord', 'stock-record', ['Query']),
  ...bill('stockIn', 'stock-in'),
  ...bill('stockOut', 'stock-out'),
  ...bill('stockMove', 'stock-move'),
  ...bill('stockCheck', 'stock-check'),
  ...bill('financeReceipt', 'finance-receipt'),
  ...bill('financePayment', 'finance-payment'),
  ...bill('maintenanceOut', 'maintenance-out'),
}

/** The key stem of a resource whose records can be written. */
export type ErpEditable = {
  [Key in keyof typeof ERP_PERMISSIONS]: Key extends `${infer Stem}Create` ? Stem : never
}[keyof typeof ERP_PERMISSIONS]

/** Whoever may read anything may open the ERP home. */
export const ERP_HOME_PERMISSIONS = Object.values(ERP_PERMISSIONS).filter((text) => text.endsWith(':query'))

export const STOCK_BILL_TYPES = ['in', 'out', 'move', 'check'] as const

/** An unknown bill type counts as "in". */
export function getStockBillPermission(
  billType: unknown,
  operation: 'query' | 'create' | 'update' | 'audit' = 'query',
): ErpPermission {
  const type = STOCK_BILL_TYPES.find((known) => known === billType) ?? 'in'
  return `erp:stock-${type}:${operation === 'audit' ? VERBS.Audit : operation}`
}

export const getStockBillQueryPermissions = () => STOCK_BILL_TYPES.map((type) => getStockBillPermission(type))

/** The total of the counters whose tiles the user sees; none while one of them is missing. @public */
export const getErpVisibleSummaryTotal = (
  summary: Record<string, unknown> = {},
  items: readonly { key: string }[] = [],
) => (items.some(({ key }) => summary[key] == null) ? undefined : sumOf(items, ({ key }) => summary[key]))
