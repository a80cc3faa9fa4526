/*
 * Follows a new signature from the drawing to the saved form, with the upload under the test's
 * control. `signAnew` mounts a real save form around the field, confirms a drawing and leaves its
 * upload pending; each test then ends, retries or abandons that upload and looks at what the
 * submit says or sends.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { useSaveForm } from '@/composables/form/useSaveForm'
import { required } from '@/domain/checks'
import { getFileInfo, writeTempFile } from '@/platform/files'
import { openTestPage, toastText } from '@/testing/testPage'
import { uploadSignImage } from '@/utils/upload'
import VySignPopup from '../vy-sign-popup/vy-sign-popup.vue'
import VySignField from './vy-sign-field.vue'

vi.mock('@/utils/upload', () => ({ uploadSignImage: vi.fn(), deleteMultipleFile: vi.fn() }))

/** A form that was signed before, unless `before` is empty; its customer has just drawn a new signature. */
async function signAnew(before = 'old') {
  // Records what is submitted, so a submit that was held back shows as no call.
  const api = { add: vi.fn(async (_: object) => {}) }
  const { exposed, wrapper } = await openTestPage(
    '/pages/form/change/save',
    () =>
      useSaveForm({
        api,
        blank: () => ({ sign: before }),
        checks: [required('sign', () => 'unsigned')],
        onSaved: () => {},
      }),
    ({ form }) =>
      h(VySignField, {
        anchor: 'sign',
        modelValue: form.sign,
        'onUpdate:modelValue': (url) => (form.sign = url ?? ''),
      }),
  )
  const path = await writeTempFile(new Blob(), 'sign.png')
  // Does nothing until an upload starts; each upload then puts its own ending here, so a retry is
  // ended separately from the first try.
  let end = (_address?: string) => {}
  vi.mocked(uploadSignImage).mockImplementation(
    () =>
      new Promise((resolve, reject) => {
        // With an address the upload succeeds, without one it fails.
        end = (address) => (address ? resolve(address) : reject(new Error('timeout')))
      }),
  )
  const popup = wrapper.getComponent(VySignPopup)
  popup.vm.$emit('update:show', true)
  // Confirmed between opening and closing, as one visit to the popup.
  popup.vm.$emit('confirm', { sid: '', path, base64: 'data:drawn' })
  popup.vm.$emit('update:show', false)
  await flushPromises()

  async function endUpload(address?: string) {
    end(address)
    await flushPromises()
  }
  async function tap(text: string) {
    await wrapper
      .findAll('button')
      .find((button) => button.text() === text)
      ?.trigger('click')
  }
  return { ...exposed, api, wrapper, path, endUpload, tap }
}

test('a new signature holds the submit back, and its drawing stays, until it is stored', async () => {
  const { submit, api, wrapper, path, endUpload, tap } = await signAnew()
  await submit()
  expect(toastText()).toBe('签名还在上传，请稍后提交')

  // No address, so this upload fails.
  await endUpload()
  expect(toastText()).toBe('签名上传失败')
  await submit()
  // The failed upload still blocks the submit: the toast asks for a retry or a removal, and
  // nothing was sent.
  expect([toastText(), api.add.mock.calls]).toEqual(['签名上传失败，请重试或移除', []])
  expect(wrapper.html()).toContain('data:drawn')

  await tap('重试')
  await endUpload('new')
  await submit()
  expect(api.add).toHaveBeenCalledWith({ sign: 'new' })
  // The temporary file is gone once its signature is stored and submitted.
  expect(await getFileInfo(path)).toBeUndefined()
})

test('a first signature is not called missing while it uploads, but once it is given up', async () => {
  // The form's own value is empty here, so the required check would fail if it spoke before the
  // upload did.
  const { submit, tap } = await signAnew('')
  await submit()
  expect(toastText()).toBe('签名还在上传，请稍后提交')
  await tap('移除')
  await submit()
  // With the drawing removed nothing is pending any more, and the required check has its say.
  expect(toastText()).toBe('unsigned')
})

test('a drawing that is given up leaves the signature stored before, also when it arrives late', async () => {
  const { submit, api, endUpload, tap } = await signAnew()
  await tap('移除')
  // The abandoned upload succeeds after all, and its address must not replace the old one.
  await endUpload('late')
  await submit()
  expect(api.add).toHaveBeenCalledWith({ sign: 'old' })
})

test('nothing is said of a signature that fails after its page has closed', async () => {
  const { wrapper, endUpload } = await signAnew()
  // The page goes while the upload is pending, so the failure arrives with nobody left to tell.
  wrapper.unmount()
  await endUpload()
  expect(toastText()).toBeUndefined()
})
