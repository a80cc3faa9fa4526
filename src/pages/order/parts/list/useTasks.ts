import { reactive, type Ref } from 'vue'
import { getOrderDetail, getOrderPool, listOrder, type dispatchOrder } from '@/api/order'
import { onUpdateItem } from '@/composables/onUpdateItem'
import { useLatest } from '@/composables/useLatest'
import { usePagedList } from '@/composables/usePagedList'
import type { RentalOrderQuery } from '@/domain/order/query'
import { isPickUp, taskKey, type RentalOrder } from '@/domain/order/record'
import { OrderTab, tabCounts } from '@/domain/order/tabs'
import { isSame } from '@/domain/sameContent'
import { attempt } from '@/utils/attempt'
import { checkEdit } from '@/utils/checked'
import { can } from '@/utils/permission'
import { quietly, type CallOptions } from '@/utils/request'

const PAGE_SIZE = 10

interface TaskPage {
  rows: RentalOrder[]
  total?: number
  /** The pool knows nothing of the other tabs. */
  needsCounts?: boolean
}

export type Tasks = ReturnType<typeof useTasks>

/** The rows of the tab on show under the filter, page by page, and the counts of all four tabs. */
export function useTasks(tab: Ref<number>, filter: Readonly<Ref<RentalOrderQuery>>) {
  const counts = reactive([0, 0, 0, 0])
  const latestCounts = useLatest()
  const latestPoolCount = useLatest()
  /** Each task as its list told it. A card also shows what the order's record has told since, maybe in other words. */
  const asListed = new Map<string, RentalOrder>()
  /** The same for a task with an open dialog, which the list may be read again under. */
  const asSeen = new WeakMap<RentalOrder, RentalOrder>()
  /** The pool has no task type of its own: it is asked with that of the tasks that were read last. */
  let orderQuType: number = OrderTab.all

  const pageQuery = (pageNum: number) => ({ orderQuType, ...filter.value, pageNum, pageSize: PAGE_SIZE })

  /** Every page of tasks also brings the counts of the first three tabs. */
  function readTasks(taskTab: number, pageNum: number, options?: CallOptions) {
    orderQuType = taskTab
    const read = listOrder(pageQuery(pageNum), options)
    void latestCounts.run(read, (reply) =>
      Object.assign(counts, tabCounts(reply.statisticsOrderVo, reply.total)),
    )
    return read
  }

  function readPool(pageNum: number, options?: CallOptions) {
    const read = getOrderPool(pageQuery(pageNum), options)
    void latestPoolCount.run(read, ({ total }) => (counts[OrderTab.pool] = total))
    return read
  }

  /** A tab is as long as its badge says. */
  async function fetchTasks(pageNum: number, options?: CallOptions): Promise<TaskPage> {
    const shownTab = tab.value
    const { rows, total, statisticsOrderVo } = await readTasks(shownTab, pageNum, options)
    return { rows, total: tabCounts(statisticsOrderVo, total)[shownTab] }
  }

  async function fetchPool(pageNum: number, options?: CallOptions): Promise<TaskPage> {
    const needsCounts = list.pageNum === 0 || !!options
    const { rows, total } = await readPool(pageNum, options)
    return { rows, total, needsCounts }
  }

  const list = usePagedList<TaskPage>({
    pageSize: PAGE_SIZE,
    immediate: false,
    keyOf: taskKey,
    fetch({ pageNum }, options) {
      if (tab.value === OrderTab.pool && !can('order.operate')) tab.value = OrderTab.all
      return tab.value === OrderTab.pool ? fetchPool(pageNum, options) : fetchTasks(pageNum, options)
    },
    onPages(pages) {
      // The next page comes with the last, whose cards stay as they are.
      for (const row of pages.flatMap(({ rows }) => rows))
        if (list.rows.includes(row)) asListed.set(taskKey(row), row)
      if (pages[0]?.needsCounts) void readTasks(OrderTab.all, 1, quietly)
    },
  })

  onUpdateItem(list, {
    kind: 'order',
    // A driver who has searched for a plate and changes it goes on with the same task.
    query: () => ({ ...filter.value, carId: null, carNumber: null }),
    // Both are those of a row's task, and an order has two. The time moves with what is planned for that task.
    fieldsOf({ orderType: _type, executeTime: _time, ...order }, listed) {
      const planned = isPickUp(listed) ? 'startTime' : 'endTime'
      const isMoved = order[planned] && !isSame(order[planned], listed[planned])
      return isMoved ? { ...order, executeTime: order[planned] } : order
    },
  })

  const indexOf = (task: RentalOrder) => list.rows.findIndex((row) => taskKey(row) === taskKey(task))

  /** As its list tells it, since an order's own record may name its driver or its car otherwise. */
  async function readAgain(task: RentalOrder) {
    const { id, orderId, orderType, executeTime } = task
    const { rows } = await listOrder({ orderQuType: tab.value, orderId, pageNum: 1, pageSize: 50 })
    const row = rows.find((listed) => taskKey(listed) === taskKey(task))
    if (row) return row
    // It has left the list, and only its record tells what has become of it.
    const { data } = await getOrderDetail(id)
    return data && { ...data, orderType, executeTime }
  }

  function noteSeen(task: RentalOrder) {
    const listed = asListed.get(taskKey(task))
    if (listed) asSeen.set(task, listed)
  }

  /** An action sends the order whole, and the list may have been open for hours. */
  async function change(
    opened: RentalOrder,
    { mine, restsOn = [] }: { mine?: Partial<RentalOrder>; restsOn?: string[] },
    send: typeof dispatchOrder,
  ) {
    const unchanged = asSeen.get(opened) ?? asListed.get(taskKey(opened))
    const step = { opened, unchanged, mine, restsOn: ['status', ...restsOn] }
    await checkEdit(() => readAgain(opened), step, send)
    // Its card shows by now what was sent.
    const row = list.rows[indexOf(opened)]
    if (row) asListed.set(taskKey(row), row)
  }

  /** Takes a task off its list, also when the reply to the next read still holds it. */
  async function remove(task: RentalOrder) {
    const shownTab = tab.value
    list.removeAt(indexOf(task))
    await list.refresh()
    if (tab.value === shownTab) list.removeAt(indexOf(task))
  }

  return {
    list,
    counts,
    indexOf,
    noteSeen,
    change,
    remove,
    countPool: (options?: CallOptions) => attempt(readPool(1, options)),
  }
}
