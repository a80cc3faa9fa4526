import { toArray, type MaybeId } from '@/domain/values'
import { tr } from '@/locales'
import { decimal, rowChecks } from './checks'
import { parseDecimal } from './decimal'
import { toEditInputValue } from './erpBillEdit'
import { toOrderRow, type ErpOrderItemRow } from './orderRow'
import { propose } from './proposals'
import type { ErpBillItem, ErpProduct } from './records'
import { newRowKey, pickedProduct } from './rows'

/** "move" is a transfer and "check" a stock count. */
export type GoodsMode = 'standard' | 'move' | 'check'
export type WarehouseField = 'warehouseId' | 'fromWarehouseId' | 'toWarehouseId'
export type TypedField = 'productPrice' | 'count' | 'actualCount' | 'remark'

/** A row of a bill that moves stock, with its numbers as they were typed. */
export interface GoodsRow extends ErpOrderItemRow, Partial<Record<WarehouseField, MaybeId>> {
  orderItemId?: MaybeId
  actualCount?: string
  /** On a count: each `stockCount` that it was set against, by what that was looked up for. See `lacksBook`. */
  books?: Record<string, GoodsRow['stockCount']>
  /** On a count: `actualCount` as it was when the row got its book. */
  countAtBook?: string
  /** On a count: the stock when `actualCount` was typed since. */
  present?: { actualCount?: string; stockCount: number }
  /** On a stored count: the product and warehouse that it was stored with. */
  storedPlace?: string
  /** The most that the row may take; only rows made from an order have one. */
  limitCount?: number
}

export const toGoodsRow = (item: ErpBillItem): GoodsRow => ({
  ...toOrderRow(item),
  orderItemId: item.orderItemId,
  warehouseId: item.warehouseId,
})

export const mapEditableItems = (items?: ErpBillItem[] | null) => toArray<ErpBillItem>(items).map(toGoodsRow)

const blankRow = (mode: GoodsMode) => ({
  key: newRowKey(),
  id: null,
  orderItemId: null,
  warehouseId: null,
  fromWarehouseId: null,
  toWarehouseId: null,
  productPrice: '',
  taxPercent: '0',
  count: mode === 'check' ? '0' : '',
  stockCount: 0,
  ...(mode === 'check' && { actualCount: '' }),
  remark: '',
})

/** The row for a picked product. One that takes the place of `held` keeps all that was entered there. */
export const createStockBillItem = (
  mode: GoodsMode = 'standard',
  product: ErpProduct = {},
  held?: GoodsRow,
) =>
  propose<GoodsRow>(
    { ...(held ?? blankRow(mode)), ...pickedProduct(product) },
    { productPrice: toEditInputValue(product.purchasePrice, toEditInputValue(product.salePrice)) },
  )

/** What the user types as numbers in these rows. */
export const goodsNumbers = (rows: readonly GoodsRow[], mode: GoodsMode = 'standard') =>
  rowChecks(rows, () => [
    decimal('productPrice', tr('单价')),
    mode === 'check' ? decimal('actualCount', tr('实际数量')) : decimal('count', tr('数量')),
  ])

/** A row as purchase-in and sale-out bills send it. */
export const toGoodsItem = (row: GoodsRow) => ({
  id: row.id ?? null,
  orderItemId: row.orderItemId ?? null,
  warehouseId: row.warehouseId,
  productId: row.productId,
  productUnitId: row.productUnitId,
  productPrice: parseDecimal(row.productPrice),
  count: parseDecimal(row.count),
  taxPercent: parseDecimal(row.taxPercent),
  remark: row.remark,
})
