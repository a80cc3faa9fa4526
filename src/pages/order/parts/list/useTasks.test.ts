import { expect, it } from 'vitest'
import { ref } from 'vue'
import { dispatchOrder, getOrderDetail, updateOnSiteOrder, updateOperatorOrder } from '@/api/order'
import { OrderTab } from '@/domain/order/tabs'
import { fakeServer } from '@/testing/fakeServer'
import { openTestPage } from '@/testing/testPage'
import { useTasks } from './useTasks'

it.each([OrderTab.all, OrderTab.pool])('keeps to its dates on every page, here of tab %i', async (tab) => {
  const dates = { getStartTime: '2026-05-03', getEndTime: '2026-05-04' }
  const calls = fakeServer(() => ({
    code: 0,
    rows: Array.from({ length: 10 }, (_, n) => ({ orderId: `MV${calls.length}-${n}` })),
    total: 30,
  }))
  const { exposed: tasks } = await openTestPage('/pages/order/index', () => useTasks(ref(tab), ref(dates)))
  await tasks.list.reload()
  await tasks.list.loadMore()
  const [, query] = calls.findLast(({ line }) => line.includes('pageNum=2'))?.line.split('?') ?? []
  expect(Object.fromEntries(new URLSearchParams(query))).toMatchObject(dates)
})

const task = {
  id: 1,
  orderId: 'MV1',
  status: 1,
  orderType: 1,
  executeTime: '',
  userId: 5,
  nickName: '王 小明',
}
const record = { id: 1, orderId: 'MV1', status: 1, userId: 5, nickName: 'Xiaoming' }

/** The pick-ups under a filter, their list and the record telling one order differently by now. */
async function openTasks(listed: object[], stored: object = record, filter: object = { carId: 3 }) {
  const calls = fakeServer(({ line }) => {
    if (!line.startsWith('GET /app/order/list')) return { code: 0, data: stored }
    const isListed = line.includes('orderQuType=1') && !line.includes('carId')
    return { code: 0, rows: isListed ? listed : [] }
  })
  const page = () => useTasks(ref(OrderTab.pickUp), ref(filter))
  const { exposed } = await openTestPage('/pages/order/index', page)
  return {
    tasks: exposed,
    sent: () => calls.filter(({ line }) => line.startsWith('PUT')).map(({ body }) => body),
  }
}

it("compares a task with its row, which may name a driver otherwise than the order's record", async () => {
  const { tasks, sent } = await openTasks([{ ...task, orderType: 2 }, task])
  const appointed = { userId: 9, nickName: '高橋' }
  await tasks.change(task, { mine: appointed, restsOn: ['userId', 'nickName'] }, dispatchOrder)
  expect(sent()).toEqual([{ ...task, ...appointed }])
})

it('appoints a driver also after the order was opened, whose record names the former one otherwise', async () => {
  const { tasks, sent } = await openTasks([task], record, {})
  await tasks.list.reload()
  await getOrderDetail(task.id)
  const [shown = task] = tasks.list.rows
  expect(shown.nickName).toBe(record.nickName)
  await tasks.change(shown, { mine: { userId: 9 }, restsOn: ['userId', 'nickName'] }, dispatchOrder)
  expect(sent()).toEqual([{ ...task, userId: 9 }])
})

it('confirms no plate on site but the one on the card, when a colleague has undone its change', async () => {
  const { tasks, sent } = await openTasks([{ ...task, carNumber: '77-43' }], record, {})
  await tasks.list.reload()
  await tasks.change(tasks.list.rows[0] ?? task, { mine: { carNumber: '26-49' } }, updateOperatorOrder)
  const [shown = task] = tasks.list.rows
  expect(shown).toMatchObject({ carNumber: '26-49' })
  const confirming = tasks.change(shown, { restsOn: ['carNumber'] }, updateOnSiteOrder)
  await expect(confirming).rejects.toMatch('记录已有变化')
  expect(sent()).toHaveLength(1)
})

it('leaves a driver withdrawn whom the list no longer names', async () => {
  const { userId: _id, nickName: _name, ...withdrawn } = task
  const { tasks, sent } = await openTasks([withdrawn])
  await tasks.change(task, { mine: { carNumber: '26-49' } }, updateOperatorOrder)
  expect(sent()).toEqual([{ ...withdrawn, carNumber: '26-49' }])
})

it('sends nothing over an order that has left the list since', async () => {
  const { tasks, sent } = await openTasks([], { ...record, status: 4 })
  await expect(tasks.change(task, {}, updateOperatorOrder)).rejects.toMatch('记录已有变化')
  expect(sent()).toEqual([])
})
