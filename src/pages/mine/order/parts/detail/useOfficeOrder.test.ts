import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import type { RentalOrder } from '@/domain/order/record'
import { modals } from '@/platform/feedback/prompts'
import { createPage } from '@/platform/pages/page'
import { stack } from '@/platform/pages/stack'
import { openTestPage } from '@/testing/testPage'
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
