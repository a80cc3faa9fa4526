/*
 * Checks that the order field wants a car before it offers orders, and that a slow reply for an
 * earlier car does not replace the orders of the current one. Replies are held back and given in
 * an order the test chooses.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { orderByCarTree } from '@/api/order'
import { openTestPage, toastText } from '@/testing/testPage'
import VyOrderField from './vy-order-field.vue'

vi.mock('@/api/order', () => ({ orderByCarTree: vi.fn() }))

test('asks for a car first, and offers its own order and those of the car on screen, whichever reply comes last', async () => {
  const answers: (() => void)[] = []
  vi.mocked(orderByCarTree).mockImplementation(
    (car) =>
      new Promise((resolve) =>
        answers.push(() => resolve({ code: 200, data: null, rows: [`of-${car}`], total: 1 })),
      ),
  )
  const carId = ref<number>()
  const { wrapper } = await openTestPage(
    '/pages/form/fine/save',
    () => {},
    () => h(VyOrderField, { modelValue: 'opened', carId: carId.value, needsCar: true }),
  )
  await wrapper.get('button').trigger('click')
  // The empty list shows that no request was sent without a car.
  expect([toastText(), answers]).toEqual(['请选择车辆', []])

  for (const id of [1, 2]) {
    carId.value = id
    await flushPromises()
  }
  // Car 2 is answered first and car 1 last, so a field that took the latest reply would end up
  // with "of-1".
  answers.reverse().forEach((answer) => answer())
  await flushPromises()
  expect(wrapper.getComponent({ name: 'vy-select' }).props('rows').rows).toEqual([
    { label: 'opened', value: 'opened' },
    { label: 'of-2', value: 'of-2' },
  ])
})
