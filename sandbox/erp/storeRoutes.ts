/*
 * Registers the store-side ERP routes: simple lists, product upkeep, and read-only views of stock
 * and its records. Product writes pass through `sentProduct` before they reach the collection.
 * Stock views filter the raw rows first, then `withNames` joins in product and warehouse names,
 * and `page` cuts the result by the query.
 */
import { SIGNED_IN, type Api, type Call } from '../core/api.ts'
import type { Tenant } from '../core/collection.ts'
import { contains, equals, filterRows } from '../core/filters.ts'
import { ok, page, refuse } from '../core/reply.ts'
import {
  accounts,
  categories,
  customers,
  erpTime,
  products,
  suppliers,
  units,
  warehouses,
  type Product,
} from './catalogue.ts'
import { describeProduct } from './describe.ts'
import { ledger, stockRecords } from './stock.ts'

/**
 * The keys are path segments: 'product-unit' is served at /erp/product-unit/simple-list. Renaming
 * a key changes the route.
 */
const simpleLists = {
  'product-category': categories,
  'product-unit': units,
  supplier: suppliers,
  customer: customers,
  account: accounts,
  warehouse: warehouses,
}

/**
 * Shared by create and update. The body is spread last, so the empty `standard` and `remark` apply
 * just where the caller sent none.
 */
function sentProduct({ tenant, body }: Call) {
  if (!body.name || !body.barCode) refuse('产品名称和条码不能为空')
  if (!categories(tenant).find(body.categoryId)) refuse('产品分类不存在')
  if (!units(tenant).find(body.unitId)) refuse('产品单位不存在')
  return { standard: '', remark: '', ...body } as Product
}

function productRoutes(api: Api) {
  api.get('/erp/product/page', 'erp:product:query', (call) => {
    const filters = { name: contains<Product>('name'), categoryId: equals<Product>('categoryId') }
    // `reverse` puts the last stored product first. It works in place, so `filterRows` has to hand
    // back an array other than the stored rows.
    const found = filterRows(products(call.tenant).rows, filters, call).reverse()
    return page(
      found.map((product) => describeProduct(call.tenant, product)),
      call.query,
    )
  })
  api.get('/erp/product/get', 'erp:product:query', ({ tenant, query }) => {
    const product = products(tenant).find(query.id)
    return ok(product ? describeProduct(tenant, product) : null)
  })
  // `id` and `createTime` stand after the spread so that values sent by the caller cannot replace
  // them.
  api.post('/erp/product/create', 'erp:product:create', (call) =>
    ok(products(call.tenant).insert({ ...sentProduct(call), id: undefined, createTime: erpTime() }).id),
  )
  api.put('/erp/product/update', 'erp:product:update', (call) => {
    // The arguments are evaluated before `update` is called, so a refused body changes nothing.
    products(call.tenant).update(call.body.id, sentProduct(call))
    return ok()
  })
}

function withNames<Row extends { productId?: number; warehouseId?: number }>(tenant: Tenant, row: Row) {
  // The product is looked up with `require`, the warehouse with `find`: an unknown warehouse just
  // leaves `warehouseName` undefined.
  const { name, categoryName, unitName } = describeProduct(tenant, products(tenant).require(row.productId))
  const warehouseName = warehouses(tenant).find(row.warehouseId)?.name
  return { ...row, productName: name, categoryName, unitName, warehouseName }
}

function stockRoutes(api: Api) {
  const findStock = (call: Call) =>
    filterRows(
      ledger(call.tenant),
      { productId: equals('productId'), warehouseId: equals('warehouseId') },
      call,
    ).map((row) => withNames(call.tenant, row))
  api.get('/erp/stock/page', 'erp:stock:query', (call) => page(findStock(call), call.query))
  // Takes the first match of the same list that the page route shows, or null where no movement
  // has been recorded.
  api.get('/erp/stock/get', 'erp:stock:query', (call) => ok(findStock(call)[0] ?? null))

  api.get('/erp/stock-record/page', 'erp:stock-record:query', (call) => {
    const found = filterRows(
      stockRecords(call.tenant).rows,
      {
        bizNo: contains('bizNo'),
        bizType: equals('bizType'),
        productId: equals('productId'),
        warehouseId: equals('warehouseId'),
      },
      call,
    )
    return page(
      found.reverse().map((row) => withNames(call.tenant, row)),
      call.query,
    )
  })
}

export function erpStoreRoutes(api: Api) {
  for (const [name, collection] of Object.entries(simpleLists)) {
    api.get(`/erp/${name}/simple-list`, SIGNED_IN, ({ tenant }) => ok(collection(tenant).rows))
  }
  productRoutes(api)
  stockRoutes(api)
}
