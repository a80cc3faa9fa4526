import { DOMWrapper, enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, describe, expect, it } from 'vitest'
import { texts } from '@/plugins/texts'
import VyDatePicker from './vy-date-picker.vue'
import { layOutWheels, startingParts, writeWheels, type DateProps } from './wheels'

const now = new Date(2025, 2, 4, 5, 6, 7)

enableAutoUnmount(afterEach)

describe('the date picker', () => {
  it.each<[string | null, DateProps, string]>([
    [null, {}, '2025-03-04'],
    ['', { type: 'datetime' }, '2025-03-04 05:06:07'],
    ['soon', { type: 'month' }, '2025-03'],
    ['2019', { type: 'year' }, '2019'],
    ['2019', { type: 'year', min: '2020' }, '2020'],
    ['2024-1-2', { type: 'datetime' }, '2024-01-02 00:00:00'],
    ['2024-01-02 03:04:05', { type: 'datetime', precision: 'minute' }, '2024-01-02 03:04'],
    ['2024-01-02 03:04:05', { type: 'time' }, '03:04'],
    ['9:30', { type: 'time', precision: 'second' }, '09:30:00'],
    ['2024-02-31', {}, '2024-02-29'],
    ['1901-05-06', {}, '1901-05-06'],
    ['2023-12-01', { min: '2024-06-15' }, '2024-12-01'],
    ['2024-06-01', { min: '2024-06-15' }, '2024-06-15'],
    ['2024-06-15 23:00:00', { type: 'datetime', max: '2024-06-15' }, '2024-06-15 23:00:00'],
    ['2024-06-16 23:45:00', { type: 'datetime', max: '2024-06-15 10:30:00' }, '2024-06-15 10:30:00'],
  ])('opens %j with %j at %s', (text, props, expected) => {
    expect(writeWheels(layOutWheels(startingParts(text, now), props, now))).toBe(expected)
  })

  it('holds the 31st through a short month, and forgets turns that were cancelled', async () => {
    const picker = mount(VyDatePicker, {
      global: { plugins: [texts] },
      props: { show: true, modelValue: '2025-01-31' },
    })
    const screen = new DOMWrapper(document.body)
    const turnMonthTo = (month: number) =>
      screen.get(`[aria-label=月] li:nth-child(${month})`).trigger('click')
    const shown = () => screen.findAll('[aria-selected=true]').map((option) => option.text())

    await turnMonthTo(2)
    expect(shown()).toEqual(['2025', '02', '28'])
    await turnMonthTo(3)
    expect(shown()).toEqual(['2025', '03', '31'])

    await picker.setProps({ show: false })
    await picker.setProps({ show: true })
    await screen.get('.van-button--primary').trigger('click')
    expect(picker.emitted('confirm')).toEqual([['2025-01-31']])
  })
})
