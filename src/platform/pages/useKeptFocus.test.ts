/*
 * Covers and uncovers a mounted page by flipping `isTop`, then checks which element has the focus.
 * Each case gives the element focused first, whether there is a mouse, what happens while the page
 * is covered, and the tag that should end up with the focus.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick, ref, useTemplateRef } from 'vue'
import { useKeptFocus } from './useKeptFocus'

const isTop = ref(true)

const PageWithFields = defineComponent({
  setup: () => useKeptFocus(useTemplateRef('frame'), () => isTop.value),
  render: () => h('div', { ref: 'frame', class: 'page-frame' }, [h('button'), h('input'), h('aside')]),
})

/**
 * Without the tabindex a paragraph could not take the focus, as the last case needs.
 */
const openDialog = (place: Element) =>
  place.insertAdjacentHTML('beforeend', '<p aria-modal="true" tabindex="-1">')

it.each([
  ['a button', 'button', false, () => {}, 'BUTTON'],
  ['a text field beside a mouse', 'input', true, () => {}, 'INPUT'],
  ['no text field on a phone, whose keyboard would come up', 'input', false, () => {}, 'BODY'],
  ['nothing behind a dialog of its own', 'button', false, (page: Element) => openDialog(page), 'BODY'],
  [
    'nothing while a prompt above the pages has the focus',
    'button',
    false,
    () => {
      openDialog(document.body)
      document.querySelector<HTMLElement>('body > [aria-modal]')?.focus()
    },
    'P',
  ],
])('a page that comes back gives the focus to %s', async (_, selector, hasMouse, meanwhile, holder) => {
  vi.stubGlobal('matchMedia', () => ({ matches: hasMouse }))
  const element: Element = mount(PageWithFields, { attachTo: document.body }).element
  element.querySelector<HTMLElement>(selector)?.focus()
  isTop.value = false
  // The focused element is noted during this flush, so the blur must come after it.
  await nextTick()
  // The browser does so, since the page is inert.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  meanwhile(element)
  isTop.value = true
  await nextTick()
  expect(document.activeElement?.tagName).toBe(holder)
  // Clears away the page and any dialog, which the next case's selectors could otherwise find.
  document.body.replaceChildren()
})
