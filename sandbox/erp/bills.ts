import { defineCollection, type Collection, type Tenant } from '../core/collection.ts'
import { AUDITED, kindNames, kinds, sum, type Bill, type Item, type KindName } from './kinds.ts'
import { seedBills } from './seed.ts'

/** One collection a kind, named like "erp-purchase-order". */
export const bills = Object.fromEntries(
  kindNames.map((name) => [name, defineCollection<Bill>(`erp-${name}`, (tenant) => seedBills(tenant, name))]),
) as Record<KindName, Collection<Bill>>

export const auditedBills = (tenant: Tenant, name: KindName) =>
  bills[name](tenant).rows.filter(({ status }) => status === AUDITED)

const auditedItems = (tenant: Tenant, name: KindName) =>
  auditedBills(tenant, name).flatMap(({ items }) => items)

/** How much of an order's row the audited bills of that kind have moved. */
export const movedCount = (tenant: Tenant, name: KindName, orderItemId: unknown) =>
  sum(auditedItems(tenant, name).map((item) => (item.orderItemId === orderItemId ? item.count : 0)))

/** What audited receipts or payments, other than by the row `except`, have settled of a source bill. */
export function settledAmount(tenant: Tenant, name: KindName, billId: unknown, except?: Item) {
  const { settled } = kinds[name]
  if (!settled) return 0
  const rows = auditedItems(tenant, settled.by).filter(
    (item) => item !== except && item.bizType === settled.bizType && item.bizId === billId,
  )
  return sum(rows.map((item) => item.receiptPrice ?? item.paymentPrice))
}

/** The bill that a row of a receipt or payment settles. */
export function sourceOf(tenant: Tenant, { bizType, bizId }: Item) {
  const name = kindNames.find((kind) => bizType && kinds[kind].settled?.bizType === bizType)
  const bill = name && bills[name](tenant).find(bizId)
  return name && bill && { name, bill }
}

const toCents = (amount: number) => Number(amount.toFixed(2))

/**
 * On an order `discountPercent` is the share taken off. On other bills, where the app starts it at 100, it is the
 * share charged, and 0 counts as 100.
 */
export function goodsAmounts(name: KindName, { items, discountPercent = 0, otherPrice = 0 }: Bill) {
  const goods = sum(
    items.map(
      ({ productPrice = 0, count = 0, taxPercent = 0 }) => productPrice * count * (1 + taxPercent / 100),
    ),
  )
  const percentOff = kinds[name].progress ? discountPercent : 100 - (discountPercent || 100)
  const discountPrice = toCents((goods * percentOff) / 100)
  return { discountPrice, totalPrice: toCents(goods - discountPrice + otherPrice) }
}
