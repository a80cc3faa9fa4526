/*
 * Answers the read requests about orders: lists of tasks, the pool of tasks nobody drives yet,
 * single orders and the equipment chosen for one. The task lists split each of the tenant's orders
 * into a pick-up and a return, filter those and sort them by executeTime, and then narrow them by
 * driver and state. The filters run on tasks and not on orders, so a query can keep one half of an
 * order and drop the other. Nothing here changes an order.
 */
import { SIGNED_IN, type Api, type Call } from '../core/api.ts'
import { contains, equals, filterRows, fromDay, untilDay, type Filters } from '../core/filters.ts'
import { ok, page } from '../core/reply.ts'
import { dayOf, dayText } from '../core/time.ts'
import { equipment } from '../firm/equipment.ts'
import { findOrder } from './lifecycle.ts'
import { driverOf, isOpen, PICK_UP, RETURN, OrderStatus, tasksOf, type Task } from './order.ts'
import { orders } from './seed.ts'

const QUERY = 'system:order:query'

const taskFilters: Filters<Task> = {
  orderId: contains('orderId'),
  carId: equals('carId'),
  getStoreIds: equals('getAddressId'),
  returnStoreIds: equals('returnAddressId'),
  getStartTime: fromDay('executeTime'),
  getEndTime: untilDay('executeTime'),
}

/** Earliest first. */
const filteredTasks = (call: Call) =>
  filterRows(orders(call.tenant).rows.flatMap(tasksOf), taskFilters, call).sort((a, b) =>
    a.executeTime.localeCompare(b.executeTime),
  )

/** Dispatchers see everybody's tasks, the others their own. */
const visibleTasks = (call: Call) =>
  filteredTasks(call).filter((task) => call.user.isDispatcher === '1' || driverOf(task) === call.user.id)

/** Finished and cancelled tasks stay on the list until their day is over. */
const isCurrent = (task: Task) => isOpen(task) || dayOf(task.executeTime) >= dayText()

/**
 * Counts over the tasks it is given, without looking at the query. An order with status
 * awaitingReturn adds one to finishGetCarNum for its pick-up and one to waitGetReturnNum for its
 * return.
 */
function countTasks(tasks: Task[]) {
  const count = (orderType: number, passes: (task: Task) => boolean = () => true) =>
    tasks.filter((task) => task.orderType === orderType && passes(task)).length
  const isToday = (task: Task) => dayOf(task.executeTime) === dayText()
  // A cancelled task isn't open either, so it has to be ruled out by name or it would count as
  // finished.
  const isFinished = (task: Task) => !isOpen(task) && task.status !== OrderStatus.cancelled
  return {
    allNum: tasks.length,
    getNum: count(PICK_UP),
    returnNum: count(RETURN),
    todayGetNum: count(PICK_UP, isToday),
    todayReturnNum: count(RETURN, isToday),
    waitGetCarNum: count(PICK_UP, isOpen),
    waitGetReturnNum: count(RETURN, isOpen),
    finishGetCarNum: count(PICK_UP, isFinished),
    finishReturnCarNum: count(RETURN, isFinished),
    cancelNum: tasks.filter(({ status }) => status === OrderStatus.cancelled).length,
  }
}

export function orderListRoutes(api: Api) {
  api.get('/app/order/list', QUERY, (call) => {
    const tasks = visibleTasks(call).filter(isCurrent)
    // Without the parameter this is NaN, which is falsy like 0, so the whole current list is
    // shown, closed tasks included. 1 or 2 leaves only the open tasks of that kind.
    const orderType = Number(call.query.orderQuType)
    const listed = orderType ? tasks.filter((task) => task.orderType === orderType && isOpen(task)) : tasks
    // The statistics come from tasks and not from listed, so the figures stay the same whichever
    // orderQuType is asked for.
    return page(listed, call.query, { statisticsOrderVo: countTasks(tasks) })
  })

  // Starts from filteredTasks, because visibleTasks would hide driverless tasks from all but
  // dispatchers.
  api.get('/app/order/pool', QUERY, (call) =>
    page(
      filteredTasks(call).filter((task) => isOpen(task) && driverOf(task) === null),
      call.query,
    ),
  )

  api.get('/app/order/history/detail', QUERY, (call) => {
    const finished = visibleTasks(call).filter(
      (task) => !isOpen(task) && task.status !== OrderStatus.cancelled,
    )
    // Turns earliest first into latest first. reverse works in place, here on the array that
    // filter has just made.
    return page(finished.reverse(), call.query)
  })

  // The pattern takes digits only, so a word such as pool can't be read as an id. An unknown id
  // answers with null and no error.
  api.get('/app/order/:id{[0-9]+}', QUERY, ({ tenant, params }) => ok(orders(tenant).find(params.id) ?? null))

  api.get('/car/order/by/:orderNo', QUERY, ({ tenant, params }) =>
    ok(findOrder(tenant, params.orderNo) ?? null),
  )

  api.get('/car/order/tree', SIGNED_IN, (call) =>
    ok(filterRows(orders(call.tenant).rows, { carId: equals('carId') }, call).map(({ orderId }) => orderId)),
  )

  api.get('/app/equipment/preselect/:orderNo', SIGNED_IN, ({ tenant, params }) => {
    const order = findOrder(tenant, params.orderNo)
    // An unknown order number gives an empty preselect and undefined packages.
    const preselect = (order?.preselect ?? []).map((line) => ({
      ...line,
      equipmentName: equipment(tenant).require(line.equipmentId).equipmentName,
    }))
    return ok({ preselect, packageOut: order?.packageOut, customerPackageOut: order?.customerPackageOut })
  })
}
