import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { showToast } from '@/platform/feedback'
import DateRangePicker from './DateRangePicker.vue'

vi.mock(import('@/platform/feedback'), async (original) => ({ ...(await original()), showToast: vi.fn() }))

const mountPicker = (props: object) =>
  mount(DateRangePicker, { props, global: { mocks: { $tr: String, $t: String } } })

it('searches for today by the day on which it is confirmed', () => {
  vi.setSystemTime('2024-05-03T00:10:00')
  const yesterday = '2024-05-02'
  const picker = mountPicker({ startDateProp: yesterday, endDateProp: yesterday, activeOption: 0 })
  picker.vm.confirm()
  expect(picker.emitted('confirm')).toMatchObject([
    [{ formatStartDate: '2024-05-03', formatEndDate: '2024-05-03' }],
  ])
})

it('refuses a start after the end, and takes a quick range in its place', async () => {
  vi.setSystemTime('2024-05-02T15:00:00')
  const picker = mountPicker({ startDateProp: '2024-05-10', endDateProp: '2024-05-09', activeOption: -1 })

  picker.vm.confirm()
  expect(showToast).toHaveBeenCalledWith('开始日期不能晚于结束日期')
  expect(picker.emitted('confirm')).toBeUndefined()

  await picker.findAll('[aria-pressed]')[2]?.trigger('click')
  picker.vm.confirm()
  expect(picker.emitted('confirm')).toMatchObject([
    [{ formatStartDate: '2024-05-02', formatEndDate: '2024-05-09', activeQuickOption: 2 }],
  ])
})
