/*
 * Opens the floating promotion button on an order page and follows it into its popup, with the
 * API, the QR drawing and the clipboard mocked. Each test begins with the right granted and every
 * mock succeeding, and then changes the one condition it is about.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { getCurrentPromotion } from '@/api/promotionApi'
import { copyText } from '@/platform/clipboard'
import { grant, openTestPage, toastText } from '@/testing/testPage'
import { setPermissionSource } from '@/utils/permission'
import { drawQrCode } from '@/utils/qrCode'
import VyPromotionFloat from './vy-promotion-float.vue'

// The request function answers this call itself, so no journey can show a promotion.
vi.mock('@/api/promotionApi')
vi.mock('@/utils/qrCode')
vi.mock('@/platform/clipboard')
// Hoisted above the imports, so the feature is already on when the imported modules are evaluated.
vi.hoisted(() => vi.stubEnv('APP_FEATURE_PROMOTION', 'on'))

const LINK = 'https://mivoland.example/app?by=4'
const openFloat = () =>
  openTestPage(
    '/pages/order/orderDetail',
    () => ({}),
    () => h(VyPromotionFloat),
  )

async function openPopup() {
  const { wrapper, page } = await openFloat()
  await wrapper.get('button').trigger('click')
  await flushPromises()
  return page.overlay
}

beforeEach(() => {
  grant('app:promotion:current')
  vi.mocked(getCurrentPromotion).mockResolvedValue({ promotionUrl: LINK, promoterUserId: 4 })
  vi.mocked(drawQrCode).mockResolvedValue('data:image/png;base64,')
  vi.mocked(copyText).mockResolvedValue()
})

test('an administrator’s role alone does not show the button', async () => {
  // Replaces the right granted in `beforeEach`: the role is there, but the list of permissions is
  // empty.
  setPermissionSource(() => ({ roles: ['admin'], permissions: [], menuIds: [] }))
  expect((await openFloat()).wrapper.find('button').exists()).toBe(false)
})

test('the popup shows the code of the link and copies the link', async () => {
  const popup = await openPopup()
  // The mocked reply carries no count, and the popup is expected to read this as 0.
  expect(popup.textContent).toContain('0 人')
  expect(drawQrCode).toHaveBeenCalledWith(LINK, { color: '#0f172a' })
  expect(popup.querySelector('img')).not.toBeNull()
  // If the button were missing, the click would be skipped silently and the clipboard assertion
  // below would fail instead.
  popup.querySelector<HTMLElement>('.van-button')?.click()
  await flushPromises()
  expect(copyText).toHaveBeenCalledWith(LINK)
  expect(toastText()).toBe('下载链接已复制')
})

test('a failed drawing closes the popup without showing its technical reason', async () => {
  vi.mocked(drawQrCode).mockRejectedValue(new Error('The canvas gave no picture'))
  expect((await openPopup()).querySelector('[role=dialog]')).toBeNull()
  // The toast is the general text, not the message of the rejected error.
  expect(toastText()).toBe('加载下载信息失败')
})
