import { mount } from '@vue/test-utils'
import { describe, expect, it } from 'vitest'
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

  it('keeps the typed text over a numeric model, and follows a model that differs', async () => {
    const field = mount(VyNumberField, {
      global: { plugins: [texts] },
      props: { modelValue: '', modelModifiers: { number: true } },
    })
    const input = field.get('input')

    await input.setValue('1.0x')
    expect(field.emitted('update:modelValue')).toEqual([[1]])
    await field.setProps({ modelValue: 1 })
    expect(input.element.value).toBe('1.0')

    await field.setProps({ modelValue: 3 })
    expect(input.element.value).toBe('3')

    // The page refuses the new amount: leaving the field shows what it holds.
    await input.setValue('33')
    await input.trigger('blur')
    expect(input.element.value).toBe('3')
  })
})
