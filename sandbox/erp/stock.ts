/*
 * Turns the items of bills into signed stock movements and keeps them per tenant, each with the
 * running total of its product and warehouse. Audited bills seed the records, and `moveStock`
 * later appends to them. Quantities are read back by summing `count`, so a balance and the history
 * behind it cannot drift apart.
 */
import { defineCollection, type NewRow, type Tenant } from '../core/collection.ts'
import { refuse } from '../core/reply.ts'
import { auditedBills } from './bills.ts'
import { erpTime, products } from './catalogue.ts'
import { kindNames, kinds, sum, type Bill, type KindName } from './kinds.ts'

interface Place {
  productId?: number
  warehouseId?: number
}

export interface StockRecord extends Place {
  id: number
  bizType: number
  bizNo: string
  count: number
  totalCount: number
  creatorName: string
  createTime: string
}

type Movement = Omit<StockRecord, 'id' | 'totalCount'>

/**
 * A kind without `moves` yields nothing, and zero counts are dropped so that they leave no record.
 */
const movementsOf = (name: KindName, { items, no, creatorName, createTime }: Bill): Movement[] =>
  items
    .flatMap(
      (item) => kinds[name].moves?.(item).map((move) => ({ ...move, productId: item.productId })) ?? [],
    )
    .filter(({ count }) => count !== 0)
    .map((move) => ({ ...move, bizNo: no, creatorName, createTime }))

/** Without a warehouse, what all of them hold. */
function balance(records: Movement[], { productId, warehouseId }: Place) {
  const own = records.filter(
    (record) => record.productId === productId && (!warehouseId || record.warehouseId === warehouseId),
  )
  return sum(own.map(({ count }) => count))
}

/**
 * Each total includes the movement itself and those before it in the same batch: on a balance of
 * 10, movements of -4 and -3 get 6 and 3.
 */
const withBalances = (earlier: Movement[], movements: Movement[]): NewRow<StockRecord>[] =>
  movements.map((move, index) => ({
    ...move,
    totalCount: balance([...earlier, ...movements.slice(0, index + 1)], move),
  }))

/** The stock is the sum of these; nothing else holds it. */
export const stockRecords = defineCollection<StockRecord>('erpStockRecords', (tenant) => {
  const movements = kindNames.flatMap((name) =>
    auditedBills(tenant, name).flatMap((bill) => movementsOf(name, bill)),
  )
  // Sorting comes first because the totals depend on order. The sort is stable, so movements of
  // equal time keep the order of kinds and bills.
  return withBalances(
    [],
    movements.sort((a, b) => a.createTime.localeCompare(b.createTime)),
  )
})

export const stockCount = (tenant: Tenant, place: Place) => balance(stockRecords(tenant).rows, place)

/** One row for each product and warehouse that has seen a movement, under the id of the first. */
export function ledger(tenant: Tenant) {
  const { rows } = stockRecords(tenant)
  const isFirst = (record: StockRecord) =>
    record ===
    rows.find((other) => other.productId === record.productId && other.warehouseId === record.warehouseId)
  return rows.filter(isFirst).map(({ id, productId, warehouseId }) => ({
    id,
    productId,
    warehouseId,
    count: balance(rows, { productId, warehouseId }),
  }))
}

/** Moves all of a bill's rows or none. A reversal is recorded under the bill's own `bizType` plus 1. */
export function moveStock(
  tenant: Tenant,
  name: KindName,
  bill: Bill,
  by: { creatorName: string; reverses: boolean },
) {
  // The record carries the time of posting and the name in `by`, not those of the bill.
  const movements = movementsOf(name, { ...bill, creatorName: by.creatorName, createTime: erpTime() }).map(
    (move) => (by.reverses ? { ...move, bizType: move.bizType + 1, count: -move.count } : move),
  )
  // Totals are worked out before any insert, so a refusal leaves the records untouched. With 3 in
  // stock, two lines of 2 give 1 and -1, and the bill is refused. A reversal can fail likewise,
  // when goods it takes back have already left.
  const records = withBalances(stockRecords(tenant).rows, movements)
  const short = records.find(({ totalCount }) => totalCount < 0)
  if (short) refuse(`${products(tenant).require(short.productId).name} 库存不足`)
  for (const record of records) stockRecords(tenant).insert(record)
}
