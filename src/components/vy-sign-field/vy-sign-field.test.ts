import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { openTestPage, toastText } from '@/testing/testPage'
import { uploadSignImage } from '@/utils/upload'
import VySignPopup from '../vy-sign-popup/vy-sign-popup.vue'
import VySignField from './vy-sign-field.vue'

vi.mock('@/utils/upload', () => ({ uploadSignImage: vi.fn() }))

test.each([
  ['is on show', '签名上传失败', false],
  ['has closed', undefined, true],
])('a signature that fails while its page %s says %s', async (_, text, hasLeft) => {
  let fail = (_cause: Error) => {}
  vi.mocked(uploadSignImage).mockReturnValue(new Promise((_, reject) => (fail = reject)))
  const draw = () => h(VySignField)
  const { wrapper } = await openTestPage('/form', () => {}, draw)
  wrapper.getComponent(VySignPopup).vm.$emit('confirm', { path: '/sign.png', base64: '' })
  if (hasLeft) wrapper.unmount()
  fail(new Error('timeout'))
  await flushPromises()
  expect(toastText()).toBe(text)
})
