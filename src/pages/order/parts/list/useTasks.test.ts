import { expect, it } from 'vitest'
import { ref } from 'vue'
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
