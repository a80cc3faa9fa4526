import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { h, ref } from 'vue'
import VySelect from '@/components/vy-select/vy-select.vue'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import { openTestPage } from '@/testing/testPage'
import PlateDialog from './PlateDialog.vue'
import { useTasks } from './useTasks'

it('gives the row its new plate and car together, once the server has taken them', async () => {
  const stored = { id: 1, orderId: 'MV1', carId: 1, carNumber: 'A', isListed: true }
  const change = heldReply()
  const answers: unknown[] = [change.reply, { code: 400 }]
  const calls = fakeServer(({ line }) => {
    if (line.startsWith('PUT')) return answers.shift()
    return { code: 0, rows: [1, 2].map((orderType) => ({ ...stored, orderType })), total: 2 }
  })
  const { exposed: tasks, wrapper } = await openTestPage(
    '/pages/order/index',
    () => useTasks(ref(0), ref({ carId: 1, carNumber: 'A' })),
    (tasks) =>
      h(
        'div',
        tasks.list.rows.slice(0, 1).map((task) => h(PlateDialog, { show: false, task, tasks, cars: [] })),
      ),
  )
  await tasks.list.reload()
  async function choose(id: number, carNumber: string) {
    wrapper.findComponent(VySelect).vm.$emit('pick', { id, carNumber })
    await flushPromises()
  }
  const cars = () => tasks.list.rows.map(({ carId, carNumber }) => `${carId}${carNumber}`)

  await choose(2, 'B')
  expect(cars()).toEqual(['1A', '1A'])
  const sent = calls.length
  change.release({ code: 0 })
  await flushPromises()
  expect(cars()).toEqual(['2B', '2B'])
  expect(calls).toHaveLength(sent)
  expect(calls.at(-1)?.body).toMatchObject({ carId: 1, carNumber: 'B', isListed: true })

  Object.assign(stored, { carId: 2, carNumber: 'B' })
  await choose(3, 'C')
  expect(cars()).toEqual(['2B', '2B'])

  // The office has changed it meanwhile.
  Object.assign(stored, { carId: 4, carNumber: 'D' })
  await choose(2, 'B')
  expect(calls.filter(({ line }) => line.startsWith('PUT'))).toHaveLength(2)
})
