import { DOMWrapper, flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, ref, type Component } from 'vue'
import { openTestPage } from '@/testing/testPage'
import VyConditionPopup from './vy-condition-popup.vue'

test('clearing counts only once it is confirmed', async () => {
  const isOpen = ref(true)
  const onConfirm = vi.fn()
  const list = [1, 2, 3].map((value) => ({ label: `Store ${value}`, value }))
  const { page } = await openTestPage(
    '/pages/form/record/index',
    () => {},
    () => h(VyConditionPopup as Component, { modelValue: isOpen.value, list, selected: [1, 3], onConfirm }),
  )
  const buttons = () => new DOMWrapper(page.overlay).findAll('.van-button')
  async function setOpen(open: boolean) {
    isOpen.value = open
    await flushPromises()
  }

  await buttons()[0]?.trigger('click')
  await setOpen(false)
  await setOpen(true)
  expect(buttons().map((button) => button.text())).toEqual(['清空', '确定 (2)'])
  expect(onConfirm).not.toHaveBeenCalled()

  for (const button of buttons()) await button.trigger('click')
  expect(onConfirm.mock.calls).toEqual([[[]]])
})
