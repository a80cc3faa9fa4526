import { mount } from '@vue/test-utils'
import { describe, expect, it } from 'vitest'
import { h, ref } from 'vue'
import { texts } from '@/plugins/texts'
import { numberText } from './numberText'
import VyNumberField from './vy-number-field.vue'

describe('the number field', () => {
  it.each([
    ['¥12,800', {}, '12800'],
    ['１２．５', {}, '12.5'],
    ['-3', {}, '3'],
    ['-3', { signed: true }, '-3'],
    ['12.9', { integer: true }, '12'],
  ])('reads %j with %j as %j', (typed, options, expected) => {
    expect(numberText(typed, options)).toBe(expected)
  })

  it('keeps the typed text over a numeric model, and shows what a form has capped', async () => {
    const amount = ref(0)
    const form = () =>
      h(VyNumberField, {
        modelValue: amount.value,
        'onUpdate:modelValue': (typed) => (amount.value = Math.min(Number(typed), 3)),
      })
    const input = mount(form, { global: { plugins: [texts] } }).get('input')

    for (const [typed, shown, held] of [
      ['1.0x', '1.0', 1],
      ['9', '3', 3],
      ['33', '3', 3],
    ] as const) {
      await input.setValue(typed)
      expect([input.element.value, amount.value]).toEqual([shown, held])
    }
  })
})
