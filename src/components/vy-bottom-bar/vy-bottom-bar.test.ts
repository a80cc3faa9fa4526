import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { openTestPage } from '@/testing/testPage'
import VySheet from '../vy-sheet/vy-sheet.vue'
import VyBottomBar from './vy-bottom-bar.vue'

test('the second tap of a double tap that closes a sheet reaches no button beneath it', async () => {
  const isOpen = ref(true)
  const submit = vi.fn()
  const { wrapper } = await openTestPage(
    '/pages/form/fine/save',
    () => {},
    () =>
      h('div', [
        h(VyBottomBar, null, () => h('button', { id: 'submit', onClick: submit })),
        h(VySheet, { title: '时间', show: isOpen.value }),
      ]),
  )
  isOpen.value = false
  await flushPromises()
  await wrapper.get('#submit').trigger('click')
  expect(submit).not.toHaveBeenCalled()
  await vi.waitFor(() => expect(wrapper.find('[aria-disabled]').exists()).toBe(false))
  await wrapper.get('#submit').trigger('click')
  expect(submit).toHaveBeenCalledOnce()
})
