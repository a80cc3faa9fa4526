/*
 * Types into the number field on a test page and compares the text shown with the value its parent
 * holds. These may differ: readable input is handed over in plain form while the field keeps what
 * was typed, and unreadable input stays visible and is refused. The last test joins the field to a
 * save form, where such text blocks the submit.
 */
import { describe, expect, it, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import { useSaveForm } from '@/composables/form/useSaveForm'
import { openTestPage, toastText } from '@/testing/testPage'
import VyNumberField from './vy-number-field.vue'

/**
 * The take function plays the form: it may cap, convert or drop what the field emits, and its
 * result goes back in as the model value.
 */
async function openField(take: (typed: string) => string | number, modelModifiers = {}) {
  const amount = ref<string | number>('')
  const { wrapper } = await openTestPage(
    '/form',
    () => null,
    () =>
      h(VyNumberField, {
        modelValue: amount.value,
        modelModifiers,
        'onUpdate:modelValue': (typed) => (amount.value = take(typed)),
      }),
  )
  return { amount, wrapper, input: wrapper.get('input') }
}

describe('the number field', () => {
  // Typed text, then what is emitted as text and as a number. Grouping commas go, but "1,5" is no
  // grouping. "1e3" and "10²" must not shrink to 13 or turn into 102, so they stay as typed and
  // give no number.
  it.each([
    ['-500', '-500', -500],
    ['1.5', '1.5', 1.5],
    ['１２，８００．５', '12800.5', 12800.5],
    ['ー３', '-3', -3],
    ['￥１，５００', '1500', 1500],
    ['¥', '¥', ''],
    ['1,5', '1,5', ''],
    ['1e3', '1e3', ''],
    ['10²', '10²', ''],
  ])('keeps %j, and gives it as %j or as the number %j', async (typed, asText, asNumber) => {
    for (const [number, held] of [
      [false, asText],
      [true, asNumber],
    ]) {
      const { amount, input } = await openField((given) => given, { number })
      await input.setValue(typed)
      await input.trigger('blur')
      expect([input.element.value, amount.value]).toEqual([typed, held])
    }
  })

  it('shows at once what a form has capped', async () => {
    const { amount, input } = await openField((typed) => Math.min(Number(typed), 3))
    for (const [typed, shown, held] of [
      ['1.0', '1.0', 1],
      ['9', '3', 3],
      ['33', '3', 3],
    ] as const) {
      await input.setValue(typed)
      expect([input.element.value, amount.value]).toEqual([shown, held])
    }
  })

  it('leaves the zeros of an amount whose first digit is being changed, though the form keeps no 0', async () => {
    const { amount, input } = await openField((typed) => Number(typed) || '')
    // "000" is held as an empty value, and showing that would wipe the zeros before the new first
    // digit is typed.
    for (const text of ['1000', '000', '2000']) {
      await input.setValue(text)
      expect([input.element.value, amount.value]).toEqual([text, Number(text) || ''])
    }
  })

  it.each(['-350', '25,00', '2500円'])('keeps and refuses %s where the form makes 0 of it', async (text) => {
    const { amount, input, wrapper } = await openField((typed) => Math.max(Number(typed) || 0, 0))
    // Key by key, as the form may answer each one: "2500円" is a good 2500 until its last character
    // makes it 0.
    for (const key of text) await input.setValue(input.element.value + key)
    await input.trigger('blur')
    expect([input.element.value, amount.value]).toEqual([text, 0])
    expect(wrapper.text()).toContain('格式不正确')
    // A value that the form sets by itself does replace the refused text.
    amount.value = 700
    await nextTick()
    expect(input.element.value).toBe('700')
  })

  it.each([
    ['-500', true],
    ['1.5', true],
    ['１，５００', false],
    [-500, false],
  ])('asked for digits, refuses %j: %s', async (modelValue, isRefused) => {
    const field = () => h(VyNumberField, { label: '金额', digits: true, modelValue })
    const { wrapper } = await openTestPage('/form', () => null, field)
    expect(wrapper.text().includes('金额格式不正确')).toBe(isRefused)
  })

  it('holds a save page back while its text is no number, after the checks of the page', async () => {
    const api = { get: vi.fn(), add: vi.fn() }
    // Fails on the first submit only, so the second one gets as far as the field's own complaint.
    const checks = [{ fails: vi.fn(() => false).mockReturnValueOnce(true), text: () => '请选择车牌号' }]
    const { exposed, wrapper } = await openTestPage(
      '/pages/form/fine/save',
      () => useSaveForm({ api, checks, blank: () => ({ money: '' }), onSaved: vi.fn() }),
      ({ form }) =>
        h(VyNumberField, {
          label: '金额',
          modelValue: form.money,
          'onUpdate:modelValue': (typed) => (form.money = typed),
        }),
    )
    await wrapper.get('input').setValue('1e3')
    await exposed.submit()
    expect(toastText()).toBe('请选择车牌号')
    await exposed.submit()
    expect([toastText(), api.add.mock.calls]).toEqual(['金额格式不正确', []])
    await wrapper.get('input').setValue('1,000')
    await exposed.submit()
    // The grouped text is filed as plain digits, and still as a string.
    expect(api.add).toHaveBeenCalledWith({ money: '1000' })
  })
})
