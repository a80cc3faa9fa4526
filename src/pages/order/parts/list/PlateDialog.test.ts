import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, ref } from 'vue'
import VySelect from '@/components/vy-select/vy-select.vue'
import { openTestPage } from '@/testing/testPage'
import PlateDialog from './PlateDialog.vue'
import { useTasks } from './useTasks'

const updateOperatorOrder = vi.hoisted(() => vi.fn())
vi.mock('@/api/order', async (original) => ({
  ...(await original<object>()),
  listOrder: async () => ({
    rows: [{ orderId: 'MV1', orderType: 1, carNumber: 'A' }],
    total: 1,
    statisticsOrderVo: {},
  }),
  updateOperatorOrder,
}))

it('takes back a refused plate, but not the one that was chosen meanwhile', async () => {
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
  async function choose(carNumber: string, answer: Promise<object>) {
    updateOperatorOrder.mockReturnValueOnce(answer)
    wrapper.findComponent(VySelect).vm.$emit('pick', { id: 1, carNumber })
    await flushPromises()
    return tasks.list.rows[0]?.carNumber
  }

  let refuse = (_reason: object) => {}
  await choose('B', new Promise((_, reject) => (refuse = reject)))
  await choose('C', Promise.resolve({}))
  refuse({ code: 400 })
  await flushPromises()
  expect(tasks.list.rows).toMatchObject([{ carNumber: 'C' }])
  expect(await choose('D', Promise.reject({ code: 400 }))).toBe('C')
})
