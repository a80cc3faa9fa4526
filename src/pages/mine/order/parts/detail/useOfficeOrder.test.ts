import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { firstFailure } from '@/domain/checks'
import type { RentalOrder } from '@/domain/order/record'
import { modals } from '@/platform/feedback/prompts'
import { createPage } from '@/platform/pages/page'
import { stack } from '@/platform/pages/stack'
import { openTestPage } from '@/testing/testPage'
import { changes } from './changes'
import { useOfficeOrder } from './useOfficeOrder'

const delAdminOrder = vi.hoisted(() => vi.fn())
vi.mock('@/api/order', async (original) => ({
  ...(await original<object>()),
  getOrderDetail: async () => ({ data: { id: 1 } }),
  delAdminOrder,
}))

it('deletes no order on a yes that was given over another page', async () => {
  const { exposed } = await openTestPage('/pages/mine/order/detail?id=1', useOfficeOrder)
  for (const isCovered of [true, false]) {
    void exposed.delOrder({ id: 1 } as RentalOrder)
    if (isCovered) stack.value = [{ page: createPage('/pages/mine/order/detail?id=2'), component: {} }]
    modals.waiting[0]?.answer(true)
    await flushPromises()
    expect(delAdminOrder).toHaveBeenCalledTimes(Number(!isCovered))
  }
})

it.each([
  ['2026-03-03 09:00:00', undefined],
  [undefined, undefined],
  ['2026-03-01 09:00:00', '取车时间不能等于大于还车时间'],
  ['2020-03-01 09:00:00', undefined],
])('an order from 1 March, stored to end in 2020, that now ends at %s is told %s', (endTime, text) => {
  const filed = { startTime: '2026-03-01 09:00:00', endTime: '2020-03-01 09:00:00' } as RentalOrder
  expect(firstFailure(changes.orderEdit.checks ?? [], { ...filed, endTime }, filed)?.text).toBe(text)
})
