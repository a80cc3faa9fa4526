/*
 * Drives the select field as a user does: it opens the dialog, types, taps and reads what the
 * field emits. The list has 5000 rows, so the tests also cover the drawing of only a part of it.
 */
import { DOMWrapper, enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { texts } from '@/plugins/texts'
import VySelectField from '../vy-select-field/vy-select-field.vue'

/**
 * The plate number is the id plus 1000: id 0 reads KIX 30-1000, and id 4999 reads KIX 30-5999.
 */
const cars = Array.from({ length: 5000 }, (_, id) => ({ id, carNumber: `KIX 30-${1000 + id}` }))
type Car = (typeof cars)[number]

const screen = new DOMWrapper(document.body)
const listed = () => screen.findAll('[role=option]').map((option) => option.text())

async function tap(text: string) {
  // Takes the first dialog button that contains the text, so the text must be specific enough
  // among the rows drawn.
  const button = screen.findAll('[role=dialog] button').find((found) => found.text().includes(text))
  if (!button) throw new Error(`Nothing reads "${text}"`)
  await button.trigger('click')
}

async function search(keyword: string) {
  await screen.get('input').setValue(keyword)
  await flushPromises()
}

async function open(props: Record<string, unknown>) {
  const field = mount(VySelectField<Car, unknown>, {
    global: { plugins: [texts] },
    props: { rows: cars, labelKey: 'carNumber', valueKey: 'id', ...props },
    attachTo: document.body,
  })
  await field.get('button').trigger('click')
  await flushPromises()
  return field
}

// The fields are attached to the body, where one left mounted would be found by the next test.
enableAutoUnmount(afterEach)
beforeEach(() => {
  // The test DOM has no layout, so the heights are supplied: 480 for the body and 48 for a row put
  // ten rows in view.
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(480)
  vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockReturnValue(48)
})

describe('the select', () => {
  it('draws only a window of a long list, opened at the chosen row', async () => {
    // The model is a text while the ids are numbers; the row must be found all the same.
    await open({ modelValue: '2500' })
    expect(listed().length).toBeLessThan(60)
    expect(screen.get('[aria-selected=true]').text()).toBe('KIX 30-3500')
  })

  it('finds a plate however it is typed, and takes the id 0 at the tap', async () => {
    const field = await open({})
    // Full-width letters, a misplaced blank and no hyphen: both sides fold to kix301000.
    await search('ｋｉｘ３０ 1000')
    expect(listed()).toEqual(['KIX 30-1000'])
    await tap('1000')
    // Zero is falsy, so a plain truth test on the value would lose this choice.
    expect(field.emitted('update:modelValue')).toEqual([[0]])
    expect(field.emitted('pick')).toEqual([[cars[0]]])
    expect(screen.find('[role=dialog]').exists()).toBe(false)
  })

  it('keeps a multiple choice across searches and forgets one that was not confirmed', async () => {
    const field = await open({ multiple: true, modelValue: [1, 2] })
    await tap('1003')
    await screen.get('[aria-label=关闭]').trigger('click')
    expect(field.emitted('update:modelValue')).toBeUndefined()

    await field.get('button').trigger('click')
    await flushPromises()
    await tap('1001')
    await search('5999')
    await tap('5999')
    await tap('确认')
    // Id 3 went with the unconfirmed closing, the tap on 1001 unticked id 1, and 5999 added id
    // 4999 to the remaining 2.
    expect(field.emitted('update:modelValue')).toEqual([[[2, 4999]]])
  })
})
