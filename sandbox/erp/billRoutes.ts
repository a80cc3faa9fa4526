/*
 * Registers the routes of the ERP bills: a set for each kind, with paths and permissions made from
 * the kind's name, and two summaries of trade. Reads pass stored bills through `describeBill`, so
 * their figures are worked out for each reply. Writes go to the engine, which refuses a bill that
 * cannot stand.
 */
import type { Api } from '../core/api.ts'
import type { Tenant } from '../core/collection.ts'
import { contains, equals, filterRows, type Filters } from '../core/filters.ts'
import { ok, page } from '../core/reply.ts'
import { dayText } from '../core/time.ts'
import { auditedBills, bills, goodsAmounts, movedCount } from './bills.ts'
import { describeBill } from './describe.ts'
import { createBill, setBillStatus, updateBill } from './engine.ts'
import { kindNames, kinds, sum, type Bill, type Item, type KindName } from './kinds.ts'

/**
 * Warehouses are on the rows, not on the bill, so one matching row is enough. Filter values are
 * compared as text, hence the `String` around the row's number.
 */
function filtersOf(tenant: Tenant, name: KindName): Filters<Bill> {
  const { progress } = kinds[name]
  const anyRow =
    (field: keyof Item) =>
    ({ items }: Bill, values: string[]) =>
      items.some((item) => values.includes(String(item[field])))
  // Open while audited bills have moved less than some row orders: 12 of 16 tyres is open, 16 of
  // 16 is not. A kind without `progress` is never open. Both filter names share this test, because
  // `progress.by` already tells whether goods come in or go out.
  const isOpen = ({ items }: Bill) =>
    !!progress && items.some(({ id, count = 0 }) => movedCount(tenant, progress.by, id) < count)
  return {
    no: contains('no'),
    status: equals('status'),
    supplierId: equals('supplierId'),
    customerId: equals('customerId'),
    accountId: equals('accountId'),
    source: equals('source'),
    warehouseId: anyRow('warehouseId'),
    fromWarehouseId: anyRow('fromWarehouseId'),
    inEnable: isOpen,
    outEnable: isOpen,
  }
}

function serveKind(api: Api, name: KindName) {
  const root = `/erp/${name}`
  const right = `erp:${name}`

  api.get(`${root}/page`, `${right}:query`, (call) => {
    const { tenant } = call
    const found = filterRows(bills[name](tenant).rows, filtersOf(tenant, name), call)
    // Times of one fixed format sort correctly as text. Today's seeds all carry the clock 00:00,
    // so there the higher id decides.
    const newestFirst = found.sort((a, b) => b.createTime.localeCompare(a.createTime) || b.id - a.id)
    return page(
      newestFirst.map((bill) => ({ ...describeBill(tenant, name, bill), items: undefined })),
      call.query,
    )
  })
  // The app only lists returns, as the sources of receipts and payments.
  if (name.endsWith('-return')) return

  // An unknown id is answered with null and not refused.
  api.get(`${root}/get`, `${right}:query`, ({ tenant, query }) => {
    const bill = bills[name](tenant).find(query.id)
    return ok(bill ? describeBill(tenant, name, bill) : null)
  })
  api.post(`${root}/create`, `${right}:create`, (call) => ok(createBill(call, name).id))
  api.put(`${root}/update`, `${right}:update`, (call) => {
    updateBill(call, name)
    return ok()
  })
  // The engine takes the id and the status from the query here, whereas an update takes its id
  // from the body.
  api.put(`${root}/update-status`, `${right}:update-status`, (call) => {
    setBillStatus(call, name)
    return ok()
  })
}

/** Trade is counted when its goods have moved. */
function serveSummary(api: Api, path: string, name: KindName) {
  api.get(path, `erp:${name}:query`, ({ tenant }) => {
    const within = (period: string) => {
      // A period is the start of a date: "2026-03-01" picks a day and "2026-03" its month. A bill
      // without its time is not counted. The date is the bill's own, not that of its writing or
      // audit.
      const own = auditedBills(tenant, name).filter((bill) => bill[kinds[name].timeField]?.startsWith(period))
      return sum(own.map((bill) => goodsAmounts(name, bill).totalPrice))
    }
    return ok({ todayPrice: within(dayText()), monthPrice: within(dayText().slice(0, 7)) })
  })
}

export function erpBillRoutes(api: Api) {
  for (const name of kindNames) serveKind(api, name)
  serveSummary(api, '/erp/sale-statistics/summary', 'sale-out')
  serveSummary(api, '/erp/purchase-statistics/summary', 'purchase-in')
}
