import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import type { RentalOrder } from '@/domain/order/record'
import { modals } from '@/platform/feedback/prompts'
import { openTestPage } from '@/testing/testPage'
import { useOfficeOrder } from './useOfficeOrder'

const delAdminOrder = vi.hoisted(() => vi.fn())
vi.mock('@/api/order', async (original) => ({
  ...(await original<object>()),
  getOrderDetail: async () => ({ data: { id: 1 } }),
  delAdminOrder,
}))

it('deletes no order on a yes that was given over another page', async () => {
  const { exposed, page } = await openTestPage('/pages/mine/order/detail?id=1', useOfficeOrder)
  for (const isVisible of [false, true]) {
    page.setVisible(isVisible)
    void exposed.delOrder({ id: 1 } as RentalOrder)
    modals.waiting[0]?.answer(true)
    await flushPromises()
    expect(delAdminOrder).toHaveBeenCalledTimes(Number(isVisible))
  }
})
