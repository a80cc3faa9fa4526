import { config, flushPromises, type VueWrapper } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, type Component } from 'vue'
import VyDateField from '@/components/vy-date-field/vy-date-field.vue'
import VyDatePicker from '@/components/vy-date-picker/vy-date-picker.vue'
import VyField from '@/components/vy-field/vy-field.vue'
import VyFileUpload from '@/components/vy-file-upload/vy-file-upload.vue'
import { blankReturn } from '@/domain/handover/returnCar'
import { getBestLocation } from '@/platform/location'
import { fakeServer } from '@/testing/fakeServer'
import { pay } from '@/testing/handover'
import { openTestPage } from '@/testing/testPage'
import ChangePage from '../change/save.vue'
import NewPage from './save.vue'
import EditPage from './update.vue'

vi.mock('@/platform/location', () => ({ getBestLocation: vi.fn(() => new Promise(() => {})) }))

const NEW = '/pages/form/return_car/save?order_id=A1'
const EDIT = '/pages/form/return_car/update?id=7&order_id=A1'

const REFUSED = 'refused'

const owing = (amount: number) => ({ payDetails: [pay(1, 100), pay(6, amount)] })
const storedArrears = { label: '回收欠款', projectType: 5, projectContent: '', projectMoney: 900 }

async function open(url: string, page: Component, answers: Record<string, unknown> = {}) {
  const data: Record<string, unknown> = {
    '/car/order/by': { id: 1, orderId: 'A1', carId: 2 },
    '/form/order-return/get': { ...blankReturn(), id: 7, orderId: 'A1', returnDetails: [storedArrears] },
    '/tree': [],
    ...answers,
  }
  fakeServer(({ line }) => {
    const answer = Object.entries(data).find(([path]) => line.includes(path))?.[1] ?? { list: [] }
    if (answer instanceof Error) throw answer
    return answer === REFUSED ? { code: 403 } : { code: 0, data: answer }
  })
  const { wrapper } = await openTestPage(
    url,
    () => {},
    () => h(page),
  )
  await vi.waitFor(() => expect(wrapper.find('textarea').exists()).toBe(true))
  return wrapper
}

const inputOf = (wrapper: VueWrapper, label: string) =>
  wrapper
    .findAllComponents(VyField)
    .find((field) => field.html().includes(label))
    ?.get('input')

const feeOf = (wrapper: VueWrapper, label: string) =>
  wrapper.findAll('[role=checkbox]').find((box) => box.text().includes(label))

test.each([
  ['a new return', NEW, NewPage],
  ['a corrected return', EDIT, EditPage],
  ['a change of car', '/pages/form/change/save?car_id=2', ChangePage],
])('a keystroke in %s redraws no uploader', async (_, url, page) => {
  const redrawn: unknown[] = []
  config.global.mixins = [
    {
      updated() {
        redrawn.push(this.$.type)
      },
    },
  ]
  const wrapper = await open(url, page)
  for (const choice of wrapper.findAll('[type=radio], [role=checkbox]').reverse()) {
    await choice.trigger(choice.element.tagName === 'INPUT' ? 'change' : 'click')
  }
  const inputs = wrapper.findAll('textarea, input[inputmode]')
  // The first digit may make the proof of payment required.
  for (const input of inputs) await input.setValue('1')
  await flushPromises()

  redrawn.length = 0
  for (const input of inputs) await input.setValue('12')
  expect(redrawn.length).toBeGreaterThan(inputs.length)
  expect(wrapper.findAllComponents(VyFileUpload).length).toBeGreaterThan(5)
  expect(redrawn).not.toContain(VyFileUpload)
})

test.each([
  ['卡精算金额', '-300', '0'],
  ['申请金额', '-1', '0'],
  ['租金类 金额', '-300', '0'],
  ['租金类 金额', '12.5', '12.5'],
])('%s keeps %j, which counts as %s', async (label, typed, amount) => {
  const wrapper = await open(NEW, NewPage)
  await wrapper.get('[role=checkbox]').trigger('click')
  await inputOf(wrapper, label)?.setValue(typed)
  await inputOf(wrapper, label)?.trigger('blur')
  await flushPromises()
  expect(inputOf(wrapper, label)?.element).toMatchObject({ value: typed, inputMode: 'decimal' })
  expect(inputOf(wrapper, '实收金额')?.element.value).toBe(amount)
})

test.each([
  ['the debts of both', { list: [owing(3000)] }, { list: [owing(2000), owing(500)] }, '5500'],
  ["the pick-up's debt when the changes fail", { list: [owing(3000)] }, new Error('offline'), '3000'],
  ['no less than it did when the changes fail', { list: [owing(400)] }, new Error('offline'), '900'],
  ['no less than it did when the changes are refused', { list: [owing(400)] }, REFUSED, '900'],
  ['its own amount when the pick-up is refused', REFUSED, { list: [owing(400)] }, '900'],
  ['less once a debt has been paid off in part', { list: [owing(400)] }, { list: [] }, '400'],
  ["the changes' debt when the pick-up fails", new Error('offline'), { list: [owing(2000)] }, '2000'],
  ['its own amount when there is neither', { list: [] }, { list: [] }, '900'],
])(
  'a corrected return keeps what it collected, and ticked anew collects %s',
  async (_, pickUps, changes, amount) => {
    const wrapper = await open(EDIT, EditPage, { '/order-pick-up/': pickUps, '/order-change/': changes })
    const collected = () => wrapper.get<HTMLInputElement>('[aria-label="回收欠款 金额"]').element.value
    expect(collected()).toBe('900')

    await feeOf(wrapper, '回收欠款')?.trigger('click')
    await feeOf(wrapper, '回收欠款')?.trigger('click')
    expect(collected()).toBe(amount)
  },
)

test('a reopened return collects the present debt, and names the total and the car that it had', async () => {
  const orderOf = (carId: number) => ({ id: 1, orderId: 'A1', carId, carNumber: `Naha ${carId}` })
  const left = await open(NEW, NewPage, { '/order-pick-up/': owing(900), '/car/order/by': orderOf(2) })
  expect(left.text()).not.toContain('之前为')
  await feeOf(left, '回收欠款')?.trigger('click')
  window.dispatchEvent(new Event('pagehide'))
  left.unmount()

  const reopened = await open(NEW, NewPage, { '/order-pick-up/': owing(1400), '/car/order/by': orderOf(3) })
  expect(inputOf(reopened, '实收金额')?.element.value).toBe('1400')
  expect(reopened.text()).toContain('金额已变化，之前为 900 JPY')
  expect(reopened.text()).toContain('车辆已更换，之前为 Naha 2')
})

test('a corrected return without a place does not take on that of whoever corrects it', async () => {
  vi.mocked(getBestLocation).mockClear()
  await open(EDIT, EditPage)
  expect(getBestLocation).not.toHaveBeenCalled()
  await open(NEW, NewPage)
  expect(getBestLocation).toHaveBeenCalledOnce()
})

test('a return that was only looked at takes its place where it is filled in', async () => {
  for (const latitude of [35, 26]) {
    const fix = { latitude, longitude: 139, accuracy: 10, altitude: null }
    vi.mocked(getBestLocation).mockResolvedValueOnce(fix)
    const looked = await open(NEW, NewPage)
    await vi.waitFor(() => expect(looked.text()).toContain(`${latitude}.000000, 139.000000`))
    // What is typed and taken back is a mere look too.
    for (const remark of ['Late', '']) {
      await looked.get('textarea').setValue(remark)
      window.dispatchEvent(new Event('pagehide'))
    }
    window.dispatchEvent(new Event('pagehide'))
    looked.unmount()
  }
})

test('a corrected return shows its own car, not the one that the order has now', async () => {
  const stored = { ...blankReturn(), id: 7, carId: 2, carNumber: 'Naha 2' }
  const order = { id: 1, orderId: 'A1', carId: 3, carNumber: 'Naha 3' }
  const wrapper = await open(EDIT, EditPage, { '/form/order-return/get': stored, '/car/order/by': order })
  expect(inputOf(wrapper, '车牌号')?.element.value).toBe('Naha 2')
})

test.each([
  ['keeps a time that was picked', true, '2026-03-01 10:20:00'],
  ['sets a time that nobody picked to now', false, '2026-03-02 09:00:00'],
])('a reopened return %s', async (_, isPicked, time) => {
  vi.setSystemTime('2026-03-01T12:00:00')
  const timeField = (wrapper: VueWrapper) => wrapper.findAllComponents(VyDateField)[0]
  const left = await open(NEW, NewPage)
  if (isPicked) {
    const picker = timeField(left)?.findComponent(VyDatePicker)
    picker?.vm.$emit('update:modelValue', '2026-03-01 10:20:00')
    await flushPromises()
  }
  window.dispatchEvent(new Event('pagehide'))
  left.unmount()

  vi.setSystemTime('2026-03-02T09:00:00')
  expect(timeField(await open(NEW, NewPage))?.text()).toContain(time)
})
