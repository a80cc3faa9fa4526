/*
 * Gives the office a filtered list of orders and lets it create, change, cancel and delete them.
 * The PUT routes share one handler: it looks up the order, asks the entry in changes for the new
 * fields and writes them together with the remark. A refusal inside such an entry comes before the
 * update, so the order stays as it was.
 */
import type { Api, Call } from '../core/api.ts'
import { contains, equals, filterRows, fromDay, untilDay, type Filters } from '../core/filters.ts'
import { ok, page, refuse } from '../core/reply.ts'
import { cars } from '../firm/cars.ts'
import { MATCHED_BY_HAND, UPDATE } from './actions.ts'
import { findOrder } from './lifecycle.ts'
import { OrderStatus, type Order } from './order.ts'
import { assignedCar, orders } from './seed.ts'

/**
 * getStartTime and getEndTime both bound startTime; returnStartTime and returnEndTime both bound
 * endTime.
 */
const filters: Filters<Order> = {
  orderId: contains('orderId'),
  carNumber: contains('carNumber'),
  userId: equals('userId'),
  returnUserId: equals('returnUserId'),
  statuses: equals('status'),
  source: equals('source'),
  getStoreIds: equals('getAddressId'),
  returnStoreIds: equals('returnAddressId'),
  getStartTime: fromDay('startTime'),
  getEndTime: untilDay('startTime'),
  returnStartTime: fromDay('endTime'),
  returnEndTime: untilDay('endTime'),
}

const succeeded = () => ok(true, { msg: '操作成功' })

/** The app sends back the task it made of the order; only the order is kept. */
const orderFields = ({ orderType, executeTime, ...fields }: Call['body']) => fields

function cancellation({ body }: Call, order: Order) {
  if (order.status >= OrderStatus.done) refuse('当前订单状态不允许取消')
  // Zero drops the amount that was sent: 0 with 5000 stores 0, while 1 with 5000 stores 5000.
  const isResponsible = Number(body.isResponsible)
  return {
    status: OrderStatus.cancelled,
    isResponsible,
    cancelMoney: isResponsible ? Number(body.cancelMoney) : 0,
  }
}

/** The office's changes, each with the fields it may write. */
const changes: Record<string, (call: Call, order: Order) => object> = {
  '/app/order': ({ body }) => orderFields(body),
  '/car/order/update': ({ body }) => orderFields(body),
  '/car/order/operator': ({ tenant, body }) => ({
    ...assignedCar(cars(tenant).find(body.carId) ?? refuse('车辆不存在')),
    matchType: MATCHED_BY_HAND,
  }),
  '/car/order/status': ({ body }) => ({ status: Number(body.status) }),
  '/car/order/cancelOrder': cancellation,
}

export function orderBackOfficeRoutes(api: Api) {
  api.get('/car/order/page', 'system:order:query', (call) => {
    const rows = filterRows(orders(call.tenant).rows, filters, call)
    // Sorted before paging, so the latest start times come first across the whole list.
    return page(
      rows.sort((a, b) => b.startTime.localeCompare(a.startTime)),
      call.query,
    )
  })

  for (const [path, change] of Object.entries(changes)) {
    api.put(path, UPDATE, (call) => {
      const order = orders(call.tenant).require(call.body.id)
      // The remark comes last and so replaces one that the change itself brought.
      orders(call.tenant).update(order.id, { ...change(call, order), remark: call.body.remark })
      return succeeded()
    })
  }

  api.post('/car/order/create', 'system:order:create', ({ tenant, body }) => {
    if (!body.orderId || !body.startTime || !body.endTime) refuse('订单号和取还车时间不能为空')
    if (findOrder(tenant, body.orderId)) refuse('订单号已存在')
    // Defaults come first, so a status or driver in the body wins over them.
    const fields: object = {
      status: OrderStatus.unconfirmed,
      userId: null,
      returnUserId: null,
      ...orderFields(body),
    }
    // An id from the body is blanked before the insert; the answer is the id of the inserted row.
    return ok(orders(tenant).insert({ ...(fields as Order), id: undefined }).id)
  })

  api.delete('/car/order/delete', 'system:order:delete', ({ tenant, query }) => {
    orders(tenant).remove(query.id)
    return succeeded()
  })
}
