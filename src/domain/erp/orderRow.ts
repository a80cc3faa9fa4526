import { tr } from '@/locales'
import { parseDecimal, type NumberField } from './decimal'
import { toEditInputValue } from './erpBillEdit'
import { propose } from './proposals'
import type { ErpBillItem, ErpProduct } from './records'
import { newRowKey, pickedProduct, productOfItem, type FormRow, type RowProduct } from './rows'

export type PriceField = 'purchasePrice' | 'salePrice'

/** A row of a purchase or sale order, with its numbers as they were typed. */
export interface ErpOrderItemRow extends FormRow, RowProduct {
  productPrice: string
  count: string
  taxPercent: string
  remark: string
  stockCount?: number | null
}

/** The row for a picked product. One that takes the place of `held` keeps all that was entered there. */
export function createOrderItem(priceField: PriceField, product: ErpProduct, held?: ErpOrderItemRow) {
  const row = held ?? { key: newRowKey(), productPrice: '', count: '1', taxPercent: '0', remark: '' }
  return propose<ErpOrderItemRow>(
    { ...row, ...pickedProduct(product), stockCount: product.stockCount },
    { productPrice: toEditInputValue(product[priceField]) },
  )
}

export const toOrderRow = (item: ErpBillItem): ErpOrderItemRow => ({
  key: newRowKey(),
  id: item.id,
  ...productOfItem(item),
  productPrice: toEditInputValue(item.productPrice),
  count: toEditInputValue(item.count),
  taxPercent: toEditInputValue(item.taxPercent, '0'),
  remark: item.remark ?? '',
  stockCount: item.stockCount,
})

export function validateOrderRow(row: ErpOrderItemRow, number: number): string {
  if (!row.productId) return `第 ${number} 行请选择产品`
  if (!row.productUnitId) return `第 ${number} 行缺少产品单位`
  if (!row.productPrice) return `第 ${number} 行请填写产品单价`
  return row.count ? '' : `第 ${number} 行请填写产品数量`
}

export const orderRowNumbers = (row: ErpOrderItemRow): NumberField[] => [
  { label: tr('产品单价'), text: row.productPrice },
  { label: tr('产品数量'), text: row.count },
  { label: tr('税率(%)'), text: row.taxPercent },
]

export const toOrderItem = (row: ErpOrderItemRow) => ({
  id: row.id ?? undefined,
  productId: row.productId,
  productUnitId: row.productUnitId,
  productPrice: parseDecimal(row.productPrice),
  count: parseDecimal(row.count),
  taxPercent: parseDecimal(row.taxPercent),
  remark: row.remark || undefined,
})
