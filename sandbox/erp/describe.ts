/*
 * Turns stored records into the fuller ones that a reader gets, with names, stock, totals and
 * progress looked up at each call and nothing written back. `describeBill` is split by the kind's
 * `amountField`: receipts and payments get their figures from the bills they settle, other kinds
 * from their goods and the bills that follow them. A name whose id finds nothing stays undefined.
 */
import type { Tenant } from '../core/collection.ts'
import { staff } from '../core/staff.ts'
import { bills, goodsAmounts, movedCount, settledAmount, sourceOf } from './bills.ts'
import { accounts, categories, customers, products, suppliers, units, type Product } from './catalogue.ts'
import { kinds, sum, type Bill, type Item, type KindName } from './kinds.ts'
import { stockCount } from './stock.ts'

/**
 * No warehouse is given, unlike for a bill's row, so the count is asked for the product alone.
 */
export const describeProduct = (tenant: Tenant, product: Product) => ({
  ...product,
  categoryName: categories(tenant).find(product.categoryId)?.name,
  unitName: units(tenant).find(product.unitId)?.name,
  stockCount: stockCount(tenant, { productId: product.id }),
})

function describeGoods(tenant: Tenant, item: Item) {
  const product = products(tenant).find(item.productId)
  // A stock move has no `warehouseId` on its rows, so the stock shown is that of the warehouse the
  // goods leave.
  const place = { productId: item.productId, warehouseId: item.warehouseId ?? item.fromWarehouseId }
  return {
    ...item,
    productName: product?.name,
    productBarCode: product?.barCode,
    productUnitId: product?.unitId,
    productUnitName: units(tenant).find(product?.unitId)?.name,
    // A count keeps the book quantity that it was taken against.
    stockCount: item.stockCount ?? stockCount(tenant, place),
  }
}

/** Of a whole order, or of one of its rows. */
function progressOf(tenant: Tenant, name: KindName, items: Item[]) {
  const { progress } = kinds[name]
  const moved = (by: KindName) => sum(items.map(({ id }) => movedCount(tenant, by, id)))
  // Seeded purchase order 2 shows an `inCount` of 12 and a `returnCount` of 1: returns are told
  // beside the count and not taken off it. For a kind without `progress` this is undefined, which
  // spreads to nothing.
  return progress && { [progress.field]: moved(progress.by), returnCount: moved(progress.returns) }
}

/**
 * Progress is worked out twice, for each row by itself and for the bill over all its rows.
 */
function goodsFigures(tenant: Tenant, name: KindName, bill: Bill) {
  const { order, settled } = kinds[name]
  const items = bill.items.map((item) => ({
    ...describeGoods(tenant, item),
    ...progressOf(tenant, name, [item]),
  }))
  return {
    items,
    productNames: items.map(({ productName }) => productName).join('，'),
    totalCount: sum(items.map(({ count }) => count)),
    orderNo: order && bills[order](tenant).find(bill.orderId)?.no,
    ...goodsAmounts(name, bill),
    ...progressOf(tenant, name, bill.items),
    ...(settled && { [settled.field]: settledAmount(tenant, name, bill.id) }),
  }
}

function financeFigures(tenant: Tenant, bill: Bill, amountField: 'receiptPrice' | 'paymentPrice') {
  const historyField = amountField === 'receiptPrice' ? 'receiptedPrice' : 'paidPrice'
  const items = bill.items.map((item) => {
    // Pass the stored row itself to `settledAmount`, which leaves it out by identity. A copy would
    // be counted among the earlier settlements.
    const source = sourceOf(tenant, item)
    return {
      // Only for a row that lacks it: one that the app wrote keeps the figure it was sent with.
      [historyField]: source && settledAmount(tenant, source.name, item.bizId, item),
      ...item,
      bizNo: source?.bill.no,
      totalPrice: source && goodsAmounts(source.name, source.bill).totalPrice,
    }
  })
  const totalPrice = sum(bill.items.map((item) => item[amountField]))
  // `totalPrice` is what the rows settle, and the amount field is what remains after the bill's
  // discount: rows of 30,000 with a discount of 500 give 29,500.
  return {
    items,
    totalPrice,
    [amountField]: sum([totalPrice, -(bill.discountPrice ?? 0)]),
    accountName: accounts(tenant).find(bill.accountId)?.name,
    financeUserName: staff(tenant).find(bill.financeUserId)?.nickname,
  }
}

/** A bill as the server tells of it: with its names, totals and progress. */
export function describeBill(tenant: Tenant, name: KindName, bill: Bill) {
  const { amountField } = kinds[name]
  // The figures are spread last, so they replace the stored `items` and any totals that the app
  // sent along and that were stored with the body.
  return {
    ...bill,
    supplierName: suppliers(tenant).find(bill.supplierId)?.name,
    customerName: customers(tenant).find(bill.customerId)?.name,
    ...(amountField ? financeFigures(tenant, bill, amountField) : goodsFigures(tenant, name, bill)),
  }
}
