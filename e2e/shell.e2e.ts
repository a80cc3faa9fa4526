/*
 * Tests what the app does around its pages: the update prompt, rights that change behind its back,
 * background polls and notifications that were tapped earlier. Each test first sets the office's
 * rows or the phone's storage, then starts the app or brings it back to the front, since those are
 * the moments at which it looks at them. Where a check must not meet the launch's own requests,
 * `finishLaunch` comes first.
 */
import { findBarriers } from './support/accessibility.ts'
import type { Page } from '@playwright/test'
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { submitLogin } from './support/login.ts'
import { LOGIN, MINE, ORDER_LIST } from './support/pages.ts'

const release = {
  platform: 'android',
  versionCode: 105,
  versionName: '1.0.5',
  updateType: 1,
  forceUpdate: 0,
  downloadUrl: '/admin-api/releases/mivoland.apk',
  updateContent: '取车照片上传更快\n\n修复还车金额显示',
}

/**
 * Only a locator, so the same prompt can be used again after a new cold start.
 */
const promptOn = (page: Page) => page.getByRole('dialog', { name: '发现新版本' })

test('an optional update can be put off, and its package is downloaded on request', async ({
  app,
  office,
  page,
}) => {
  await office.insert('releases', [release])
  await app.signIn('driver')
  await app.open()
  const prompt = promptOn(page)
  await expect(prompt).toContainText('v1.0.5')
  // The blank line in `updateContent` makes no item.
  await expect(prompt.getByRole('listitem')).toHaveText(['• 取车照片上传更快', '• 修复还车金额显示'])
  // 290 wide and 110 + 16 + 30 + 44 + 16 + 44 + 45 high on a screen 375 wide; this one is 360.
  await expect.poll(() => prompt.boundingBox()).toMatchObject({ width: 278, height: 292 })
  expect(await findBarriers(page, '[role=dialog]')).toEqual([])
  await prompt.getByRole('button', { name: '暂不更新' }).click()
  await expect(prompt).toBeHidden()
  await app.expectRoute(ORDER_LIST)
  expect(app.calls('/releases/*')).toEqual([])

  // Putting the update off held only for that run; the next start offers it again.
  await app.open()
  await app.fail('GET /releases/mivoland.apk', { body: 'the package' })
  // The download is awaited before the tap that starts it, or the event could be missed.
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    prompt.getByRole('button', { name: '立即更新' }).click(),
  ])
  // The name is built from `versionCode` 105, not taken from the address.
  expect(download.suggestedFilename()).toBe('mivoland-105.apk')
  expect(String(await (await download.createReadStream()).toArray())).toBe('the package')
})

test('a forced update cannot be dismissed, and a failure can be retried', async ({ app, office, page }) => {
  await office.insert('releases', [{ ...release, updateType: 2, forceUpdate: 1 }])
  await app.openAs('driver', ORDER_LIST)
  const prompt = promptOn(page)
  await expect(prompt.getByRole('button')).toHaveText(['立即更新'])
  // Outside click, Escape and back are tried in turn. The tap that follows works only if the
  // prompt has outlived all three.
  await page.mouse.click(10, 10)
  await page.keyboard.press('Escape')
  await page.goBack()

  await prompt.getByRole('button').click()
  await app.expectToast('下载失败，点击重试')
  await app.fail('GET /releases/*', { body: 'the bundle' })
  await prompt.getByRole('button', { name: '下载失败，点击重试' }).click()
  // A browser cannot install a bundle, and must not pretend to have.
  await expect(prompt.getByRole('button')).toHaveText('安装失败，点击重试')
  // A failed installation must leave no record of an installed bundle.
  expect(await app.stored('admin_installed_hot_update_key')).toBeUndefined()
})

test('signed out, an update from another plain-HTTP server is not downloaded', async ({
  app,
  office,
  page,
}) => {
  await office.insert('releases', [{ ...release, downloadUrl: 'http://127.0.0.1:9/mivoland.apk' }])
  // The tenant alone is stored, with no tokens, so the app starts signed out.
  await app.seedStorage({ 'tenant-id': office.tenantId })
  await app.open()
  await promptOn(page).getByRole('button', { name: '立即更新' }).click()
  await app.expectToast('下载地址不可用')
  // This update is optional, so back closes the prompt, unlike the forced one.
  await page.goBack()
  await expect(promptOn(page)).toBeHidden()
  await app.expectRoute(LOGIN)
})

test('rights withdrawn in the background close the page on return', async ({ app, office }) => {
  await app.openAs('driver', '/pages/form/parking/save')
  // The launch's own two checks must have seen the old rights.
  await app.finishLaunch()
  await app.hide()
  await office.setRights('driver', { permissions: [] })
  // Nothing happens while the app is hidden; the rights are read again on `show`.
  await app.expectRoute('/pages/form/parking/save')
  await app.show()
  await app.expectToast('暂无页面访问权限')
  await app.expectRoute(MINE)
})

test('an empty answer about the rights on return takes nothing from the user at work', async ({ app }) => {
  await app.openAs('driver', '/pages/form/parking/save')
  await app.finishLaunch()
  const rights = await app.stored('ustore_permissions')
  await app.hide()
  // None of these carries any rights: no content, text that is not JSON, and a success without
  // data. Taking one for an empty list would close the page.
  for (const body of ['', 'OK', { code: 0, data: null }]) {
    await app.fail('GET /system/auth/get-permission-info', { body }, { times: 1 })
    await app.show()
    await app.settle()
    await app.expectRoute('/pages/form/parking/save')
    expect(await app.stored('ustore_permissions')).toEqual(rights)
  }
})

test('a poll that fails says nothing and asks nothing', async ({ app, page }) => {
  // The clock must be replaced before the app sets its timers, or `runFor` could not move them.
  await page.clock.install()
  await app.openAs('driver', '/pages/mine/index')
  await app.finishLaunch()
  // Even a 401 from a poll must not raise a dialog in front of the user.
  for (const status of [500, 401]) {
    await app.fail('/admin/reminder/*', { status })
    await app.fail('/im/*', { status })
    await page.clock.runFor(20_000)
    await app.settle()
    await app.expectNoToast()
    expect(await page.getByRole('dialog').count()).toBe(0)
  }
})

test('rights withdrawn while the app was closed send a cold start to the user’s own page', async ({
  app,
  office,
}) => {
  await app.signIn('driver')
  // The phone still holds the rights stored by `signIn`; the start must go by the office's newer
  // answer.
  await office.setRights('driver', { permissions: [] })
  await app.open(ORDER_LIST)
  await app.expectRoute(MINE)
})

// A browser gets no push, but a tap that had to wait is kept in storage, where a journey can put one.
const PENDING_TAP = 'app_push_pending_payload_v1_guest'
/**
 * A function, so that `ts` is the time of the test that calls it.
 */
const tapOnOrder = () => ({
  [PENDING_TAP]: JSON.stringify({ payload: { type: 'order', orderDbId: 3 }, userId: '', ts: Date.now() }),
})

/**
 * Expects order 3 on top and the order list beneath it. Waiting for the network to fall idle lets
 * the start finish, so a later redirect would show. The stored tap must be gone by then, or it
 * could open the order again.
 */
async function expectOrderAboveList(app: App) {
  await expect(app.screen.getByText('客户信息')).toBeVisible()
  await app.page.waitForLoadState('networkidle')
  await app.expectRoute('/pages/order/orderDetail')
  await expect(app.page).toHaveURL(/id=3$/)
  expect(await app.stored(PENDING_TAP)).toBeUndefined()
  await app.page.goBack()
  await app.expectRoute(ORDER_LIST)
}

test('a notification tapped while signed out opens its order after the sign-in', async ({ app, office }) => {
  await app.seedStorage(tapOnOrder())
  await app.open()
  await submitLogin(app, office.credentials('driver'))
  await expectOrderAboveList(app)
})

test('a notification that starts the app opens its order, and back leads to the list', async ({ app }) => {
  await app.signIn('driver')
  // Seeding adds keys and clears none, so the session from `signIn` stays.
  await app.seedStorage(tapOnOrder())
  await app.open()
  await expectOrderAboveList(app)
})
