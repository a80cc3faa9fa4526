import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, ref } from 'vue'
import VySelect from '@/components/vy-select/vy-select.vue'
import { openTestPage } from '@/testing/testPage'
import PlateDialog from './PlateDialog.vue'
import { useTasks } from './useTasks'

const updateOperatorOrder = vi.hoisted(() => vi.fn())
const stored = vi.hoisted(() => ({ orderId: 'MV1', orderType: 1, carId: 1, carNumber: 'A' }))
vi.mock('@/api/order', async (original) => ({
  ...(await original<object>()),
  getOrderDetail: async () => ({ data: { ...stored } }),
  listOrder: async () => ({
    rows: [{ ...stored, isListed: true }],
    total: 1,
    statisticsOrderVo: {},
  }),
  updateOperatorOrder,
}))

it('gives the row its new plate and car together, once the server has taken them', async () => {
  const { exposed: tasks, wrapper } = await openTestPage(
    '/pages/order/index',
    () => useTasks(ref(0), ref({})),
    (tasks) =>
      h(
        'div',
        tasks.list.rows.map((task) => h(PlateDialog, { show: false, task, tasks, cars: [] })),
      ),
  )
  await tasks.list.reload()
  async function choose(id: number, carNumber: string, answer: Promise<object>) {
    updateOperatorOrder.mockReturnValueOnce(answer)
    wrapper.findComponent(VySelect).vm.$emit('pick', { id, carNumber })
    await flushPromises()
    return tasks.list.rows[0]
  }

  let accept = (_reply: object) => {}
  const unanswered = new Promise<object>((resolve) => (accept = resolve))
  expect(await choose(2, 'B', unanswered)).toMatchObject({ carId: 1, carNumber: 'A' })
  Object.assign(stored, { carId: 2, carNumber: 'B' })
  accept({})
  await flushPromises()
  expect(tasks.list.rows[0]).toMatchObject({ carId: 2, carNumber: 'B' })
  expect(updateOperatorOrder).toHaveBeenLastCalledWith(expect.objectContaining({ isListed: true }))
  expect(await choose(3, 'C', Promise.reject({ code: 400 }))).toMatchObject({ carId: 2, carNumber: 'B' })
})
