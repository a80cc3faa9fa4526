/*
 * Supplies a tenant's first bills of each kind, written as short tuples that `seedBills` expands
 * into whole bills. A tuple's place in its list, counted from 1, is the bill's id, and bills refer
 * to each other by these numbers, so insert a new one at the end. Nothing here runs the engine's
 * checks, so counts, amounts and dates have to agree by hand, with an order dated no later than
 * the bills against it.
 */
import type { Tenant } from '../core/collection.ts'
import { demoAccounts } from '../core/staff.ts'
import { dayAt } from '../core/time.ts'
import { cars } from '../firm/cars.ts'
import { erpTime, products } from './catalogue.ts'
import { AUDITED, billNumber, kinds, rowId, UNAUDITED, type Bill, type Item, type KindName } from './kinds.ts'

type Row = Omit<Item, 'id'>
/**
 * `fields` is spread last when the bill is built, so it wins over the values derived there.
 */
type Seed = [status: number, daysAgo: number, rows: Row[], fields?: Partial<Bill>]

/** Bill 1 of every kind that the app writes is unaudited, and bill 2 audited. */
function seedsOf(tenant: Tenant): Record<KindName, Seed[]> {
  // Takes the price from the tenant's own product, and `require` is used so that a seed can rely
  // on the product being there. `more` comes last and may replace what is set before it.
  const line =
    (price: 'purchasePrice' | 'salePrice') =>
    (productId: number, count: number, more: Row = {}): Row => ({
      productId,
      productPrice: products(tenant).require(productId)[price] ?? 0,
      count,
      ...more,
    })
  const bought = line('purchasePrice')
  const sold = line('salePrice')
  const main = { warehouseId: 1 }
  // `against(2, 1)` points at row 2001, the first row of order 2. It has to use `rowId` with
  // positions from 1, as `seedBills` does, or the order would show no progress.
  const against = (order: number, position: number) => ({ ...main, orderItemId: rowId(order, position) })
  // 100 means charged in full on these bills. Orders leave the percentage out, since there it is
  // the share taken off.
  const charged = { accountId: 1, discountPercent: 100, otherPrice: 0 }
  const car = (id: number) => ({ carId: id, carNumber: cars(tenant).require(id).carNumber })
  // Enough for the later audited bills: of 60 units of product 1, 20 move to warehouse 2 and 4.5
  // go to maintenance, leaving 35.5 in warehouse 1.
  const opening = [bought(1, 60, main), bought(2, 30, main), bought(3, 10, main), bought(5, 8, main)]

  // Purchase order 2 is left part done: 12 of its 16 tyres are in, and its 4 chains wait on
  // unaudited purchase-in 1. Amounts follow from the prices: receipt 1 covers sale-out 3 in full,
  // 6 filters at 975 being 5850, and payment 2 covers purchase-in 3, 40 litres at 150 being 6000.
  // Payment 1 would settle 50,000 of 132,000. The audited stock check finds 28 against a book
  // count of 30, so its row carries -2.
  return {
    'purchase-order': [
      [
        UNAUDITED,
        0,
        [bought(6, 4, { taxPercent: 10 }), bought(8, 12)],
        { supplierId: 1, remark: '冬季の補充分' },
      ],
      [AUDITED, 12, [bought(4, 16), bought(11, 4)], { supplierId: 2, accountId: 1 }],
      [AUDITED, 9, [bought(7, 40)], { supplierId: 3, accountId: 2 }],
      [AUDITED, 2, [bought(9, 8), bought(10, 2)], { supplierId: 2 }],
    ],
    'purchase-in': [
      [UNAUDITED, 0, [bought(11, 4, against(2, 2))], { ...charged, orderId: 2, supplierId: 2 }],
      [AUDITED, 10, [bought(4, 12, against(2, 1))], { ...charged, orderId: 2, supplierId: 2 }],
      [AUDITED, 8, [bought(7, 40, against(3, 1))], { ...charged, orderId: 3, supplierId: 3 }],
    ],
    'purchase-return': [[AUDITED, 7, [bought(4, 1, against(2, 1))], { orderId: 2, supplierId: 2 }]],
    'sale-order': [
      [UNAUDITED, 0, [sold(5, 2)], { customerId: 2, saleUserId: 2 }],
      [AUDITED, 6, [sold(4, 8), sold(1, 10)], { customerId: 1, saleUserId: 2, accountId: 1 }],
      [AUDITED, 3, [sold(2, 6)], { customerId: 2, saleUserId: 7 }],
    ],
    'sale-out': [
      [UNAUDITED, 0, [sold(1, 10, against(2, 2))], { ...charged, orderId: 2, customerId: 1, saleUserId: 2 }],
      [AUDITED, 5, [sold(4, 4, against(2, 1))], { ...charged, orderId: 2, customerId: 1, saleUserId: 2 }],
      [AUDITED, 0, [sold(2, 6, against(3, 1))], { ...charged, orderId: 3, customerId: 2, saleUserId: 7 }],
    ],
    'sale-return': [[AUDITED, 4, [sold(4, 1, against(2, 1))], { orderId: 2, customerId: 1 }]],
    'stock-in': [
      [UNAUDITED, 1, [bought(8, 5, { warehouseId: 2 })], { supplierId: 1, remark: 'サンプル品' }],
      [AUDITED, 30, [...opening, bought(6, 3, { warehouseId: 2 })], { remark: '期首在庫' }],
    ],
    'stock-out': [
      [UNAUDITED, 1, [bought(7, 5, main)], { customerId: 3 }],
      [AUDITED, 14, [bought(6, 3, { warehouseId: 2 })], { remark: '劣化のため廃棄' }],
    ],
    'stock-move': [
      [UNAUDITED, 1, [bought(2, 5, { fromWarehouseId: 1, toWarehouseId: 3 })]],
      [AUDITED, 20, [bought(1, 20, { fromWarehouseId: 1, toWarehouseId: 2 })]],
    ],
    'stock-check': [
      [UNAUDITED, 1, [bought(7, 2, { ...main, stockCount: 40, actualCount: 42 })]],
      [AUDITED, 15, [bought(2, -2, { ...main, stockCount: 30, actualCount: 28 })]],
    ],
    'maintenance-out': [
      [UNAUDITED, 0, [bought(5, 1, main)], { ...charged, customerId: 1, source: 1 }],
      [
        AUDITED,
        11,
        [bought(1, 4.5, main), bought(2, 1, main)],
        { ...charged, ...car(3), customerId: 3, source: 0 },
      ],
    ],
    'finance-receipt': [
      [UNAUDITED, 0, [{ bizType: 21, bizId: 3, receiptPrice: 5850 }], { customerId: 2, accountId: 2 }],
      [
        AUDITED,
        3,
        [{ bizType: 21, bizId: 2, receiptPrice: 30_000 }],
        { customerId: 1, accountId: 1, financeUserId: 7 },
      ],
    ],
    'finance-payment': [
      [UNAUDITED, 0, [{ bizType: 11, bizId: 2, paymentPrice: 50_000 }], { supplierId: 2, accountId: 1 }],
      [
        AUDITED,
        6,
        [{ bizType: 11, bizId: 3, paymentPrice: 6000 }],
        { supplierId: 3, accountId: 2, financeUserId: 7 },
      ],
    ],
  }
}

/**
 * The tuples of all kinds are built on each call, and those of one kind are used.
 */
export const seedBills = (tenant: Tenant, name: KindName) =>
  seedsOf(tenant)[name].map(([status, daysAgo, rows, fields], index): Bill => {
    const id = index + 1
    // A bill of today is set at midnight, so that it is never in the future; at 14:30 it would be
    // for anyone starting in the morning.
    const createTime = erpTime(dayAt(-daysAgo, daysAgo ? '14:30' : '00:00'))
    // The computed key fills the one time field that belongs to the kind, such as `inTime` for a
    // purchase-in, which `check` demands when the bill is audited.
    return {
      id,
      no: billNumber(name, createTime, id),
      status,
      [kinds[name].timeField]: createTime,
      creatorName: demoAccounts.clerk.nickname,
      createTime,
      items: rows.map((row, at) => ({ id: rowId(id, at + 1), ...row })),
      ...fields,
    }
  })
