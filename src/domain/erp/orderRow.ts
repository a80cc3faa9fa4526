/*
 * Handles the product rows of a purchase or sale order, from the picked product or stored item to
 * what is sent. Numbers stay text while they are edited, and `toOrderItem` parses them at the end.
 * `orderRowChecks` asks for missing entries and `orderRowNumbers` judges their format, so both
 * belong before sending. Bills that move stock build their own rows on `toOrderRow`.
 */
import { filled, type Check } from '@/domain/checks'
import { tr } from '@/locales'
import { decimal } from './checks'
import { parseDecimal } from './decimal'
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
  // A price that is still a proposal follows the product: 12 becomes 15 if the new product costs
  // 15, and is emptied if it has no price. A typed 12 stays.
  return propose<ErpOrderItemRow>(
    { ...row, ...pickedProduct(product), stockCount: product.stockCount },
    { productPrice: toEditInputValue(product[priceField]) },
  )
}

/**
 * Each call draws a new key, so converting the same item twice gives two distinct rows. A missing
 * tax rate becomes '0', while a missing price or quantity stays empty.
 */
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

/**
 * The tax rate is not required here, unlike price and quantity.
 */
export const orderRowChecks = (number: number): Check<ErpOrderItemRow>[] => [
  filled('productId', () => `第 ${number} 行请选择产品`),
  // Only another product brings another unit.
  { ...filled('productUnitId', () => `第 ${number} 行缺少产品单位`), anchor: 'productId' },
  filled('productPrice', () => `第 ${number} 行请填写产品单价`),
  filled('count', () => `第 ${number} 行请填写产品数量`),
]

export const orderRowNumbers = (): Check<ErpOrderItemRow>[] => [
  decimal('productPrice', tr('产品单价')),
  decimal('count', tr('产品数量')),
  decimal('taxPercent', tr('税率(%)')),
]

/**
 * An undefined `id` or `remark` drops out when the object is written as JSON. Key, product texts
 * and stock are not sent.
 */
export const toOrderItem = (row: ErpOrderItemRow) => ({
  id: row.id ?? undefined,
  productId: row.productId,
  productUnitId: row.productUnitId,
  productPrice: parseDecimal(row.productPrice),
  count: parseDecimal(row.count),
  taxPercent: parseDecimal(row.taxPercent),
  remark: row.remark || undefined,
})
