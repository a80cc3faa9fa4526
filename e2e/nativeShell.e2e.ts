/*
 * Exercises the app where it meets the phone: stored secrets, push, the back button, the icon
 * badge, the network and updates. The `phone` fixture plays the device and records bridge calls,
 * `office` reads and changes what the server holds, and `app` drives the screen. Each test signs
 * in and compares what the user sees with what reached the bridge or the server. The update tests
 * insert their release before signing in, because they wait for the prompt straight afterwards.
 */
import { expect, test } from './native/index.ts'
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import { answerDialog, button, dialog, tap } from './support/screen.ts'

const [LOGIN, ORDERS, MINE] = ['/pages/login', '/pages/order/index', '/pages/mine/index']
const DETAIL = '/pages/order/orderDetail'

/**
 * Shared by the update tests, which add `updateType`: 2 goes with a zip bundle, 1 with an apk. The
 * version code returns in the saved file's name, `mivoland-105.apk`.
 */
const release = { platform: 'android', versionCode: 105, versionName: '1.0.5', forceUpdate: 0 }
const updatePrompt = (app: App) => dialog(app, '发现新版本')

test('a sign-in goes over native HTTP into the keychain, from which a restart resumes', async ({
  app,
  page,
  phone,
}) => {
  // Planted before the first sign-in; a request that used it would carry "earlier" in its
  // authorization header, which the filter below looks for.
  phone.keychain.set('capacitor-storage_App-Token', '"of an earlier installation"')
  await phone.signIn('driver')
  await app.expectRoute(ORDERS)
  expect(app.calls().filter(({ headers }) => headers.authorization?.includes('earlier'))).toEqual([])
  expect(phone.bridge.calls('SplashScreen.hide')).toHaveLength(1)
  expect(phone.bridge.calls('CapacitorHttp.request')).toContainEqual(
    expect.objectContaining({ url: expect.stringMatching(/\/system\/auth\/login$/) }),
  )
  // Entries are JSON text. Parsing strips the quotes, so the bare secret is searched for even
  // where a preference embeds it in a longer text.
  const secrets = [...phone.keychain.values()].map((text): string => JSON.parse(text))
  expect(secrets).toHaveLength(2)
  for (const secret of secrets) expect([...phone.preferences.values()].join()).not.toContain(secret)
  expect(await page.evaluate(() => Object.keys(localStorage))).toEqual([])

  // Opening again acts as the restart. The single login counted below covers both runs, so the
  // second one got in on the stored session.
  await app.open()
  await app.expectRoute(ORDERS)
  await expect(app.screen.getByRole('article').first()).toBeVisible()
  expect(app.calls('POST /system/auth/login')).toHaveLength(1)
})

test('a logout with a lapsed token still unbinds the phone and empties the keychain', async ({
  app,
  office,
  phone,
}) => {
  await phone.signIn('driver')
  // Without a binding first, the empty table at the end would prove nothing.
  await expect
    .poll(() => office.rows('pushDevices'))
    .toMatchObject([{ pushChannel: 'fcm', pushToken: phone.push.token }])
  await tap(app.screen.getByRole('navigation'), '我的')
  await tap(app, '退出登录')
  // The tokens lapse while the confirmation is open, so the logout itself has to cope with them.
  await office.expireTokens()
  await answerDialog(app, '确定')
  await app.expectRoute(LOGIN)
  expect(await office.rows('pushDevices')).toEqual([])
  await expect.poll(() => phone.keychain.size).toBe(0)
})

test('the back button closes a dialog, then the page, and then only sends the app away', async ({
  app,
  phone,
}) => {
  const timesSentAway = () => phone.bridge.calls('App.minimizeApp').length
  await phone.signIn('driver')
  await app.open(MINE)
  await tap(app, '退出登录')
  await expect(dialog(app)).toBeVisible()
  await phone.system.pressBack()
  await expect(dialog(app)).toBeHidden()

  await tap(app, '设置')
  await app.expectRoute('/pages/mine/setting/index')
  await phone.system.pressBack()
  await app.expectRoute(MINE)
  // Both presses so far were used up by the dialog and the page; neither may also have minimised
  // the app.
  expect(timesSentAway()).toBe(0)

  await phone.system.pressBack()
  await expect.poll(timesSentAway).toBe(1)
  await app.expectRoute(MINE)
})

/**
 * Both shapes must lead to order 1, whether the id is a string at the top level or a number inside
 * a JSON string.
 */
const pushData = {
  flat: { type: 'order', orderDbId: '1' },
  wrapped: { payload: '{"type":"order","orderDbId":1}' },
}

for (const [shape, data] of Object.entries(pushData)) {
  test(`a ${shape} push tapped while the app is closed opens its order above the list`, async ({
    app,
    office,
    phone,
  }) => {
    const registrations = () => phone.bridge.calls('PushNotifications.register').length
    await phone.signIn('driver')
    await expect.poll(() => office.rows('pushDevices')).toHaveLength(1)
    await phone.closeApp()
    await phone.push.tap(data)

    // The tap reaches the app before the server has vouched for the stored session.
    const check = await app.hold('GET /system/auth/get-permission-info')
    // Counted before the restart, so that a rise shows the new run registering for push while the
    // permission check is still held.
    const before = registrations()
    await app.open()
    await expect.poll(registrations).toBeGreaterThan(before)
    check.release()

    await app.expectRoute(DETAIL)
    await expect(app.screen).toContainText('41001')
    // Going back reaches the list, so the detail page was put on top of it and not opened alone.
    await phone.system.pressBack()
    await app.expectRoute(ORDERS)
  })
}

test('the icon counts unread messages, and a regained network brings the socket back at once', async ({
  office,
  page,
  phone,
}) => {
  /** Two customers wait for support, and `driver3` has read all their chats. */
  const WAITING = 2
  await office.setRights('driver3', { permissions: ['system:message:menu', 'system:order:query'] })
  // Installed before the sign-in, so that the timers the app starts afterwards obey the clock that
  // is paused later.
  await page.clock.install()
  await phone.signIn('driver3')
  await office.chat.expectSockets('driver3')
  await expect.poll(() => phone.badge.count).toBe(WAITING)
  await office.chat.send('manager', chats.dispatch, '在吗')
  await expect.poll(() => phone.badge.count).toBe(WAITING + 1)

  // With the clock stopped, no retry of the app's own can bring it back.
  await page.clock.pauseAt(Date.now() + 5000)
  // Listening starts before the drop, since an event that has already fired would be missed.
  const loss = page.waitForEvent('console', (line) => line.text().startsWith('[WebSocket] disconnected'))
  await office.chat.drop('driver3')
  await loss
  await phone.network.change('none')
  // No socket exists while offline, so the next one must come from the change to cellular.
  await office.chat.expectSockets('driver3', 0)
  await phone.network.change('cellular')
  await office.chat.expectSockets('driver3')
})

test('a hot update is retried after a failed download, restarts the app and is confirmed', async ({
  app,
  office,
  phone,
}) => {
  await office.insert('releases', [{ ...release, updateType: 2, downloadUrl: '/releases/bundle.zip' }])
  await phone.signIn('driver')
  await button(updatePrompt(app), '立即更新').click()
  await app.expectToast('下载失败，点击重试')
  // With a `body`, `fail` serves that text as the answer, which here lets the second download
  // succeed.
  await app.fail('GET /releases/bundle.zip', { body: 'the bundle' })
  await button(updatePrompt(app), '下载失败，点击重试').click()

  await expect
    .poll(() => phone.bundle)
    .toEqual({ running: expect.stringMatching(/bundle\.zip$/), isConfirmed: true })
  await app.expectRoute(ORDERS)
  expect(phone.preferences.has('admin_installed_hot_update_key')).toBe(true)
})

test('a full package is handed to the installer, and only it stays on the phone', async ({
  app,
  office,
  phone,
}) => {
  await office.insert('releases', [{ ...release, updateType: 1, downloadUrl: '/releases/mivoland.apk' }])
  await app.fail('GET /releases/mivoland.apk', { body: 'the package' })
  await phone.signIn('driver')
  await button(updatePrompt(app), '立即更新').click()

  await expect
    .poll(() => phone.bridge.calls('FileOpener.open'))
    .toMatchObject([{ contentType: 'application/vnd.android.package-archive' }])
  // Reads back the very path given to the installer, to show that it holds the bytes that were
  // served.
  expect(String(phone.disk.read(String(phone.bridge.calls('FileOpener.open')[0]?.filePath)))).toBe(
    'the package',
  )
  await expect.poll(() => phone.disk.list()).toEqual([expect.stringMatching(/mivoland-105\.apk$/)])
})

test('a package whose update is put off while it downloads opens no installer', async ({
  app,
  office,
  page,
  phone,
}) => {
  await office.insert('releases', [{ ...release, updateType: 1, downloadUrl: '/releases/mivoland.apk' }])
  // The update is put off while the request is still unanswered, so this falls inside the
  // download. The header lets the page read an answer from another origin.
  await page.route('**/mivoland.apk', async (route) => {
    await button(updatePrompt(app), '暂不更新').click()
    await route.fulfill({ body: 'the package', headers: { 'access-control-allow-origin': '*' } })
  })
  await phone.signIn('driver')
  await button(updatePrompt(app), '立即更新').click()
  // The file on disk shows that the download has finished; before that, a missing installer call
  // would mean nothing.
  await expect.poll(() => phone.disk.list()).toEqual([expect.stringMatching(/mivoland-105\.apk$/)])
  await app.expectNoToast()
  expect(phone.bridge.calls('FileOpener.open')).toEqual([])
})
