/*
 * Writes bills and switches them between unaudited and audited, checking each change against the
 * other bills first. Creating or updating a bill leaves the stock alone; the audit moves it and
 * the reversal takes that back. A bill is checked when written and again when audited, since
 * others may have been audited in between. Only audited bills count against an order or a
 * settlement, so a draft reserves nothing.
 */
import type { Call } from '../core/api.ts'
import type { Tenant } from '../core/collection.ts'
import { refuse } from '../core/reply.ts'
import { bills, goodsAmounts, movedCount, settledAmount, sourceOf } from './bills.ts'
import { erpTime, products, warehouses } from './catalogue.ts'
import {
  AUDITED,
  billNumber,
  kinds,
  rowId,
  sum,
  UNAUDITED,
  type Bill,
  type Item,
  type KindName,
} from './kinds.ts'
import { moveStock } from './stock.ts'

/** A bill against an order takes its partner from there, and no more than is still open. */
function checkOrder(tenant: Tenant, name: KindName, bill: Bill) {
  const { order: orderKind } = kinds[name]
  if (!orderKind) return {}
  const order = bills[orderKind](tenant).find(bill.orderId)
  if (order?.status !== AUDITED) refuse('订单未审核')
  // With 16 ordered and 12 moved, a row of 4 passes and one of 5 is refused. The bill under check
  // is itself not audited yet, so its own count is not added twice.
  for (const { orderItemId, count } of bill.items) {
    const ordered = order.items.find(({ id }) => id === orderItemId) ?? refuse('订单项不存在')
    if (sum([count, movedCount(tenant, name, ordered.id)]) > (ordered.count ?? 0))
      refuse('数量超过订单剩余数量')
  }
  // `accept` lays these over the body, so a partner sent by the app gives way to the order's. An
  // audit ignores them, as the stored bill already has them.
  return { supplierId: order.supplierId, customerId: order.customerId }
}

function checkSettlement(tenant: Tenant, item: Item) {
  const source = sourceOf(tenant, item)
  if (source?.bill.status !== AUDITED) refuse('业务单据未审核')
  // Seeded sale-out 2 comes to 66,000 with 30,000 settled, so a row of 36,000 still passes and
  // 36,001 does not.
  const settled = sum([
    item.receiptPrice ?? item.paymentPrice,
    settledAmount(tenant, source.name, item.bizId),
  ])
  if (settled > goodsAmounts(source.name, source.bill).totalPrice) refuse('金额超过业务单据未结金额')
}

function checkGoods(tenant: Tenant, name: KindName, item: Item) {
  if (!products(tenant).find(item.productId)) refuse('产品不存在')
  // A stock move yields two movements, so both its warehouses must exist. An order moves nothing
  // and needs none.
  const moves = kinds[name].moves?.(item) ?? []
  if (moves.some(({ warehouseId }) => !warehouses(tenant).find(warehouseId))) refuse('仓库不存在')
}

/** Refuses a bill that cannot stand as things are now. Gives the fields that it takes from its order. */
function check(tenant: Tenant, name: KindName, bill: Bill) {
  if (!bill[kinds[name].timeField]) refuse('单据时间不能为空')
  if (!Array.isArray(bill.items) || bill.items.length === 0) refuse('明细不能为空')
  for (const item of bill.items) {
    if (kinds[name].amountField) checkSettlement(tenant, item)
    else checkGoods(tenant, name, item)
  }
  return checkOrder(tenant, name, bill)
}

/** The body as it is stored under that id. A row keeps its id, and a new one gets the next. */
function accept({ tenant, body }: Call, name: KindName, id: number) {
  const sent = body as unknown as Bill
  const fromOrder = check(tenant, name, sent)
  // Rows keep their ids because other bills point at them through `orderItemId`. New ones count on
  // from the highest: bill 3 sent with row 3001 and a new row gives that one 3002.
  let lastId = Math.max(rowId(id, 0), ...sent.items.map((item) => item.id ?? 0))
  return {
    ...sent,
    ...fromOrder,
    id,
    items: sent.items.map((item) => ({ ...item, id: item.id ?? ++lastId })),
  }
}

export function createBill(call: Call, name: KindName) {
  const table = bills[name](call.tenant)
  // The 0 makes the first id 1 in an empty table, where `Math.max` of nothing would be -Infinity.
  const id = Math.max(0, ...table.rows.map((bill) => bill.id)) + 1
  const createTime = erpTime()
  // Spread after the body, so a number, status or creator that the app sends has no effect.
  const written = { no: billNumber(name, createTime, id), status: UNAUDITED, creatorName: call.user.nickname }
  return table.insert({ ...accept(call, name, id), ...written, createTime })
}

/** The body takes the bill's place, so a field that it leaves out is emptied. */
export function updateBill(call: Call, name: KindName) {
  const table = bills[name](call.tenant)
  const stored = table.require(call.body.id)
  const { id, no, status, creatorName, createTime } = stored
  if (status === AUDITED) refuse('已审核的单据不能修改')
  // The assignment comes last, so a refusal in `accept` leaves the stored bill as it was.
  table.rows[table.rows.indexOf(stored)] = { ...accept(call, name, id), no, status, creatorName, createTime }
}

function checkReversal(tenant: Tenant, name: KindName, bill: Bill) {
  const { progress } = kinds[name]
  if (progress && bill.items.some(({ id }) => movedCount(tenant, progress.by, id) > 0)) {
    refuse('订单已有出入库记录，不能反审核')
  }
  if (settledAmount(tenant, name, bill.id) > 0) refuse('单据已有收付款记录，不能反审核')
}

export function setBillStatus({ tenant, query, user }: Call, name: KindName) {
  const bill = bills[name](tenant).require(query.id)
  const status = Number(query.status)
  if (status !== AUDITED && status !== UNAUDITED) refuse('审核状态不正确')
  // Refusing the status it already has keeps the same goods from being moved twice.
  if (status === bill.status) refuse(status === AUDITED ? '单据已审核' : '单据未审核')
  if (status === AUDITED) check(tenant, name, bill)
  else checkReversal(tenant, name, bill)
  // Done before the status changes, so the bill keeps its old status should this throw.
  moveStock(tenant, name, bill, { creatorName: user.nickname, reverses: status === UNAUDITED })
  bill.status = status
}
