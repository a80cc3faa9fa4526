/*
 * Derives one visit for each route in the app's page table, so a newly added page is tried without
 * an entry here. A visit starts from the admin account and the queries guessed from its path, and
 * `particulars` then overrides what the guess gets wrong. `inBatches` finally splits the visits
 * into groups that can share one signed-in browser context.
 */
import type { AccountName } from '../../sandbox/core/staff.ts'
import { orderNumber } from '../../sandbox/orders/seed.ts'
import { formKinds, formRoute } from '../../src/domain/form/kinds.ts'
import { pageTable } from '../../src/pageTable.ts'

export type Query = Record<string, string>

/**
 * One route to try. An empty `queries` would leave it without a single opening.
 */
export interface Visit {
  path: string
  /** Null: signed out. */
  account: AccountName | null
  /** One for each way in which the page is opened; with the seeded firm each shows something. */
  queries: Query[]
  /** Where the address leads instead, if the page opens only from within the app. */
  leadsTo?: string
}

/**
 * Only the order number, to be spread into larger queries; `{ id: '13', ...order(13) }` uses the
 * same number for both, so they must be kept in step.
 */
const order = (id: number) => ({ order_id: orderNumber(id) })
/**
 * The spaces and the kana make the address depend on proper encoding.
 */
const car = { car_id: '3', car_number: '成田 300 わ 10-03' }
/**
 * Both map pages take the same query and end on the chat instead of on themselves.
 */
const share = {
  queries: [{ conversationId: '2', userId: '1', nickName: '山田', avatar: '' }],
  leadsTo: '/pages/message/chat',
}
const first = { id: '1' }

/** Only what cannot be told from the route. */
const particulars: Record<string, Partial<Visit>> = {
  '/pages/login': { account: null },
  '/pages/register': { account: null },
  '/pages/driver/apply': { account: null },
  '/pages/driver/status': { account: null, queries: [{ phone: '09000002003' }] },
  '/pages/common/webview/index': { account: null, queries: [{ src: 'about:blank' }] },
  '/pages/common/textview/index': { queries: [{ title: '须知', content: '请系好安全带' }] },
  '/pages/common/viewLocation': {
    queries: [{ latitude: '35.772', longitude: '140.3929', title: '成田', address: '成田空港' }],
  },
  '/pages/message/chat': { queries: [{ chatId: '4' }, { chatId: '2', type: '2', name: '群聊' }] },
  '/pages/message/shareLocation': share,
  '/pages/message/shareLocationGoogle': share,
  '/pages/message/groupManage': { queries: [{ chatId: '2', name: '群聊' }] },
  '/pages/order/index': { account: 'driver' },
  '/pages/order/orderDetail': { queries: [first, { orderId: orderNumber(4) }] },
  '/pages/order/history/detail': { queries: [{ id: '13', ...order(13), order_type: '1' }] },
  '/pages/order/pickCar': { queries: [first] },
  '/pages/order/payLogs': { queries: [{ orderId: orderNumber(1) }] },
  '/pages/mine/car/status': {
    queries: [
      { status: '999', garage: '[1,2]', group: '["SUV"]', isInsurance: '1', insuranceCompanyId: '2' },
    ],
  },
  '/pages/mine/car/archives': { queries: [{ car_id: '1' }] },
  '/pages/mine/car/edit_status': { queries: [first] },
  '/pages/erp/stock/record': { queries: [{}, { productId: '3', warehouseId: '1' }] },
  '/pages/erp/stock/bill-list': { queries: [{ billType: 'out', partnerId: '3' }, { billType: 'move' }] },
  '/pages/erp/stock/bill-detail': { queries: [first, { billType: 'move', ...first }] },
  '/pages/erp/stock/bill-edit': { queries: [{}, { billType: 'check', ...first }] },
  '/pages/form/success': { queries: [{ type: 'edit' }] },
  '/pages/form/record/index': { queries: [{ type: 'check', form_type: '7' }] },
  '/pages/form/record/list': {
    queries: [
      { label: '停车', value: 'fetchParking', path: '/pages/form/parking/detail', statuses: '[0,4]' },
    ],
  },
  '/pages/form/settle/save': { account: 'driver', queries: [{ type: '1' }, { id: '3' }] },
  '/pages/form/settlement/index': { queries: [{}, { settlement_id: '1' }] },
  '/pages/form/accident/pdf': { queries: [first, { detail: '{"orderId":"A1","remark":"100%"}' }] },
  '/pages/form/acc_maintenance/detail': { queries: [{ id: '4' }] },
  '/pages/form/condition/save': { queries: [car, { car_id: '1', car_number: '成田' }, {}] },
  '/pages/form/condition/detail': { queries: [{ car_id: '1' }] },
  '/pages/form/get_car/save': { account: 'driver', queries: [order(1)] },
  '/pages/form/get_car/update': { account: 'driver', queries: [{ get_car_id: '9', ...order(11) }] },
  '/pages/form/get_car/detail': { queries: [{ id: '5' }, order(13)] },
  '/pages/form/return_car/save': { account: 'driver', queries: [order(5)] },
  '/pages/form/return_car/update': { account: 'driver', queries: [{ id: '3', ...order(15) }] },
  '/pages/form/return_car/detail': { queries: [{ id: '5' }] },
}

/**
 * The first rule that fits wins, so a form's own route is recognised before its ending is looked
 * at.
 */
function usualQueries(path: string): Query[] {
  const kind = formKinds.find(({ key }) => formRoute(key) === path)
  // A kind with an `idKey` is opened twice: once with a car and an order, once with only that key
  // set to '1'.
  if (kind) return [{ ...car, ...order(3) }, ...(kind.idKey ? [{ [kind.idKey]: '1' }] : [])]
  if (/(detail|pdf)$/.test(path)) return [first]
  // An edit page under erp is opened both bare and with id 1. Others, such as
  // /pages/mine/info/edit, get one bare opening, for which the hostile round falls back on common
  // parameter names.
  return /^\/pages\/erp\/.*edit$/.test(path) ? [{}, first] : [{}]
}

/**
 * The particulars come last and replace whole fields, never merging queries: /pages/login changes
 * only its account and keeps the usual bare query, while /pages/form/get_car/save changes both. A
 * key there must equal a route exactly to have any effect.
 */
export const visits = [...pageTable.routes.keys()].map((path): Visit => ({
  path,
  account: 'admin',
  queries: usualQueries(path),
  ...particulars[path],
}))

/** What a signed-in user may open without any right. Written out, so that a page cannot join by a slip. */
export const openToAll = [
  ...['index', 'register', 'work/index', 'form/success', 'driver/apply', 'driver/status'],
  ...['common/webview/index', 'common/textview/index', 'common/viewLocation'],
  ...['mine/index', 'mine/avatar/index', 'mine/info/index', 'mine/info/edit', 'mine/pwd/index'],
  ...['mine/setting/index', 'mine/cache/index', 'mine/help/index', 'mine/about/index'],
].map((name) => `/pages/${name}`)

/**
 * The most routes a batch may hold; a larger batch saves contexts but makes each test longer.
 */
const BATCH_SIZE = 8

/** Routes of one account, dealt out like cards so that the heavy forms do not end up together. */
export function inBatches(all: Visit[]) {
  // Being signed out (null) counts as an account of its own, so no batch mixes sessions.
  return [...new Set(all.map(({ account }) => account))].flatMap((account) => {
    const own = all.filter((visit) => visit.account === account)
    // Rounded up so that no batch exceeds the limit: 20 routes make 3 batches. Dealing by index
    // modulo 3 gives them 7, 7 and 6 routes, and neighbours in the table land in different ones.
    const length = Math.ceil(own.length / BATCH_SIZE)
    return Array.from({ length }, (_, batch) => ({
      account,
      routes: own.filter((_, index) => index % length === batch),
    }))
  })
}
