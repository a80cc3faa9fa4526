import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import { reLaunch } from '@/platform/pages'
import { createPage, pageKey } from '@/platform/pages/page'
import { fakeServer } from '@/testing/fakeServer'
import { useOrderList } from './useOrderList'
import { useSessionCheck } from './useSessionCheck'

vi.mock(import('@/platform/feedback'), async (original) => ({ ...(await original()), showToast: vi.fn() }))
vi.mock(import('@/platform/pages'), async (original) => ({
  ...(await original()),
  reLaunch: vi.fn(),
  preloadPage: vi.fn(),
}))

afterEach(() => vi.useRealTimers())

function openPage(setup: () => void) {
  const page = createPage('/pages/order/index')
  mount({ setup, render: () => null }, { global: { provide: { [pageKey]: page } } })
  return page
}

it('moves on both cards of the order whose handover is reported done', async () => {
  const rows = [1, 2].map((orderType) => ({ id: 1, orderId: 'MV1', orderType, status: 1 }))
  rows.push({ id: 2, orderId: 'MV2', orderType: 1, status: 1 })
  fakeServer(() => ({ code: 0, rows, total: 3 }))
  let statuses = (): number[] => []
  openPage(() => {
    const { list } = useOrderList().tasks
    statuses = () => list.rows.map(({ status }) => status)
  })
  await flushPromises()

  bus.emit('updateOrderItem', { index: 0, type: 1 })
  expect(statuses()).toEqual([2, 2, 1])
  bus.emit('updateOrderItem', { index: 1, type: 2 })
  expect(statuses()).toEqual([3, 3, 1])
})

it('pages with the filter last applied, not with what was typed since', async () => {
  const calls = fakeServer(() => ({
    code: 0,
    rows: Array.from({ length: 10 }, (_, n) => ({ orderId: `MV${calls.length}-${n}` })),
    total: 30,
  }))
  let orders: ReturnType<typeof useOrderList> | undefined
  openPage(() => void (orders = useOrderList()))
  await flushPromises()
  Object.assign(orders?.orderParams ?? {}, { orderId: 'typed' })
  await orders?.tasks.list.loadMore()
  expect(calls.at(-1)?.line).toContain('pageNum=2')
  expect(calls.at(-1)?.line).not.toContain('typed')
})

it('says why before it sends a user without a session to the login page', () => {
  vi.useFakeTimers()
  openPage(useSessionCheck).setVisible(true)

  expect(showToast).toHaveBeenCalledWith('登录过期，需要重新登录', { duration: 2000 })
  vi.advanceTimersByTime(1499)
  expect(reLaunch).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(reLaunch).toHaveBeenCalledWith('/pages/login')
})
