/*
 * Presses back on an open sheet twice, first while it is busy and then when it is idle, and
 * expects only the second press to ask for closing.
 */
import { expect, it, vi } from 'vitest'
import { h, ref } from 'vue'
import { goBack } from '@/platform/pages/back'
import { openTestPage } from '@/testing/testPage'
import VySheet from './vy-sheet.vue'

it('cannot be closed while its work runs', async () => {
  const busy = ref(true)
  const onClose = vi.fn()
  const { wrapper } = await openTestPage(
    '/order',
    () => null,
    () => h(VySheet, { show: true, title: '订单变更', busy: busy.value, onClose }),
  )
  goBack()
  expect(onClose).not.toHaveBeenCalled()
  busy.value = false
  await wrapper.vm.$nextTick()
  goBack()
  expect(onClose).toHaveBeenCalledOnce()
})
