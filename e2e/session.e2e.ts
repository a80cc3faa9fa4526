import { chats } from './support/chat.ts'
import { mediaBubble } from './support/chatMedia.ts'
import { openChat } from './support/chatSteps.ts'
import { expect, test } from './support/index.ts'
import { loginForm, submitLogin } from './support/login.ts'
import { LOGIN, MINE, ORDER_LIST } from './support/pages.ts'
import { answerDialog, confirm, tap } from './support/screen.ts'

const USER_INFO = 'GET /system/auth/get-permission-info'
const REMINDERS = 'GET /admin/reminder/list'
const RENEWAL = 'POST /system/auth/refresh-token'

for (const [account, home] of [
  ['driver', ORDER_LIST],
  ['reviewer', ORDER_LIST],
  ['manager', ORDER_LIST],
  ['admin', ORDER_LIST],
  ['clerk', MINE],
] as const) {
  test(`the ${account} signs in, lands on ${home} and stays signed in, leaking no secret`, async ({
    app,
    office,
    page,
  }) => {
    const logged: string[] = []
    page.on('console', (message) => logged.push(message.text()))
    const credentials = office.credentials(account)
    await app.open()
    await submitLogin(app, credentials)
    await app.expectRoute(home)
    const { headers, body } = await app.lastCall('POST /system/auth/login')
    expect([headers['tenant-id'], body]).toEqual([
      `${office.tenantId}`,
      { ...credentials, loginTerminal: 31 },
    ])

    await page.reload()
    await app.expectRoute(home)
    await app.open()
    await app.expectRoute(home)

    expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(credentials.password)
    for (const secret of [
      credentials.password,
      await app.stored('App-Token'),
      await app.stored('App-Refresh-Token'),
    ]) {
      expect(logged.join('\n')).not.toContain(secret)
    }
  })
}

test('the form says what is missing, keeps its input after a refusal and sends a double tap once', async ({
  app,
  office,
}) => {
  const { username } = office.credentials('driver')
  const form = loginForm(app)
  await app.open()
  await form.button.click()
  await app.expectToast('请输入您的账号')
  await form.account.fill(` ${username} `)
  await form.button.click()
  await app.expectToast('请输入您的密码')
  await form.password.fill('wrong')
  await form.password.press('Enter')
  await app.expectToast('请先同意隐私政策和用户协议')
  expect(app.calls('/system/auth/*')).toEqual([])

  await form.agreement.check()
  const resolution = await app.hold('POST /system/auth/resolve-tenant')
  await form.button.dblclick()
  await resolution.arrived
  await form.password.press('Enter')
  resolution.release()
  await app.expectToast(/密码/)
  expect(app.calls('/system/auth/*').map(({ body }) => body)).toEqual([{ username, password: 'wrong' }])
  await expect(form.password).toHaveValue('wrong')
  expect(await app.stored('saved_username')).toBeUndefined()
})

test('a sign-in that stops halfway says why', async ({ app, office }) => {
  const credentials = office.credentials('driver')
  const once = { times: 1 }
  await app.open()

  await app.fail('POST /system/auth/resolve-tenant', { body: { code: 0, data: {} } }, once)
  await submitLogin(app, credentials)
  await app.expectToast('未找到账号对应的租户')

  await app.fail('POST /system/auth/login', { body: { code: 0, data: {} } }, once)
  await submitLogin(app, credentials)
  await app.expectToast('Token保存失败，请重试')

  await app.fail(USER_INFO, { body: { code: 500, msg: '账号已停用' } })
  await submitLogin(app, credentials)
  await app.expectToast('账号已停用')
  expect(await app.stored('App-Token')).toBeTruthy()
})

test('a user who could not be read after the password is read at a tap, and their chat and reminders start', async ({
  app,
  office,
}) => {
  const mend = await app.fail(USER_INFO, 'abort')
  await app.open()
  await submitLogin(app, office.credentials('manager'))
  await app.expectRoute(MINE)
  mend()
  await tap(app, '点击登录')
  await expect(app.screen.getByText(office.credentials('manager').username)).toBeVisible()
  await office.chat.expectSockets('manager')
  await app.lastCall(REMINDERS)
})

test('the policy links leave the tick alone, and the page follows the language', async ({
  app,
  context,
  page,
}) => {
  await context.route('**/privacy', (route) => route.fulfill({ body: 'policy' }))
  await app.open()
  for (const name of ['《隐私政策》', '《用户协议》']) {
    const [policy] = await Promise.all([
      context.waitForEvent('page'),
      page.getByRole('link', { name }).click(),
    ])
    await expect(policy).toHaveURL(/\/privacy$/)
    await policy.close()
    await expect(loginForm(app).agreement).not.toBeChecked()
  }
  await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
  await expect(loginForm(app).agreement).toBeChecked()

  await page.getByRole('button', { name: '简体中文' }).click()
  await page.getByRole('option', { name: 'English' }).click()
  await expect(page.getByRole('button', { name: 'Log In' })).toBeVisible()
})

test('a stored token that the server refuses gives way to the form, without a message', async ({
  app,
  office,
  page,
}) => {
  await app.signIn('driver')
  await app.seedStorage({ saved_username: ' kenta ' })
  await office.endSessions()
  const check = await app.hold(USER_INFO)
  await app.open()
  await expect(app.screen.getByText('正在验证登录状态...')).toBeVisible()
  check.release()

  await expect(app.screen.getByText('正在验证登录状态...')).toBeHidden()
  await expect(loginForm(app).account).toHaveValue(' kenta ')
  await app.expectNoToast()
  expect(await page.getByRole('dialog').count()).toBe(0)
  expect(await app.stored('App-Token')).toBeUndefined()
})

test('a late answer to the token check does not wipe a page opened meanwhile', async ({ app, page }) => {
  await app.signIn('driver')
  const check = await app.hold(USER_INFO)
  await app.open()
  await check.arrived
  await page.goto('/#/pages/order/orderDetail?id=1')
  await app.expectRoute('/pages/order/orderDetail')
  check.release()

  await expect.poll(() => app.stored('ustore_avatar')).toBeTruthy()
  await expect(app.screen.getByRole('heading', { name: '订单信息' })).toBeVisible()
  await app.expectRoute('/pages/order/orderDetail')
  expect(app.calls('GET /app/order/list')).toEqual([])
})

test('a token check that fails late leaves the user who is at work signed in', async ({ app, page }) => {
  await app.signIn('driver')
  let fail = () => {}
  const mayFail = new Promise<void>((resolve) => (fail = resolve))
  await page.route(/get-permission-info/, (route) => mayFail.then(() => route.abort()))
  await Promise.all([page.waitForRequest(/get-permission-info/), app.open()])
  await page.goto('/#/pages/order/orderDetail?id=1')
  await expect(app.screen.getByRole('heading', { name: '订单信息' })).toBeVisible()
  fail()
  await app.expectToast('网络连接异常 请稍后再试!')
  expect(await app.stored('App-Token')).toBeTruthy()
})

test('a token check that fails late asks for the password, and nothing behind the form brings the session back', async ({
  app,
  page,
}) => {
  await page.clock.install()
  await app.signIn('driver')
  let fail = () => {}
  const mayFail = new Promise<void>((resolve) => (fail = resolve))
  await page.route(/get-permission-info/, (route) => mayFail.then(() => route.fulfill({ status: 502 })))
  await app.open()
  await app.lastCall(REMINDERS)
  fail()
  await expect(loginForm(app).account).toBeVisible()

  const polled = app.calls(REMINDERS).length
  await page.clock.runFor(40_000)
  await app.hide()
  await app.show()
  await app.settle()
  await app.expectRoute(LOGIN)
  expect([app.calls(REMINDERS).length, app.calls(RENEWAL)]).toEqual([polled, []])
  expect(await app.stored('App-Token')).toBeUndefined()
})

test("a sign-in refused with 401 shows the server's message", async ({ app, office }) => {
  await app.fail('POST /system/auth/login', { body: { code: 401, msg: '账号已停用' } })
  await app.open()
  await submitLogin(app, office.credentials('driver'))
  await app.expectToast('账号已停用')
})

test('a logout signs the other tabs out too', async ({ app, context }) => {
  await app.openAs('driver', MINE)
  const other = await context.newPage()
  await other.goto(`/#${ORDER_LIST}`)
  await expect(other.getByRole('article').first()).toBeVisible()
  await tap(app, '退出登录')
  await answerDialog(app, '确定')
  await expect(other.locator('[data-top]')).toHaveAttribute('data-page', LOGIN)
})

test('a photo closes when the login page opens', async ({ app, office }) => {
  await openChat(app, 'manager', chats.managerAndDriver)
  await app.finishLaunch()
  await mediaBubble(app, /^图片$/).click()
  const photo = app.page.locator('[data-image-viewer]')
  await expect(photo).toBeVisible()
  await office.endSessions()
  await app.hide()
  await app.show()
  await confirm(app, '登录状态已过期')
  await app.expectRoute(LOGIN)
  await expect(photo).toHaveCount(0)
})

test('calls that meet an expired token share one renewal and are each retried once', async ({
  app,
  office,
  page,
}) => {
  const paths = ['/app/order/list', '/app/store/list']
  await app.signIn('manager')
  const expired = await app.stored('App-Token')
  await office.expireTokens()
  const renewal = await app.hold(RENEWAL)
  const answered: string[] = []
  page.on('requestfinished', (request) => answered.push(request.url()))
  await app.open(ORDER_LIST)
  // The shell asks twice for the rights, a moment after the page's own calls.
  const answers = (path: string) => answered.filter((url) => url.includes(path)).length
  await expect.poll(() => [...paths, '/get-permission-info'].map(answers)).toEqual([1, 1, 2])
  renewal.release()

  await expect(app.screen.getByRole('article').first()).toBeVisible()
  const tokens = [expired, await app.stored('App-Token')].map((token) => `Bearer ${token}`)
  for (const path of paths)
    expect(app.calls(path).map(({ headers }) => headers.authorization)).toEqual(tokens)
  expect(app.calls(RENEWAL)).toHaveLength(1)
})

test('a session that cannot be renewed asks once and leads to the login page', async ({
  app,
  office,
  page,
}) => {
  await app.signIn('manager')
  await office.endSessions()
  await app.open(ORDER_LIST)

  const question = page.getByText('登录状态已过期，您可以继续留在该页面，或者重新登录')
  await expect(question).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await app.expectRoute(LOGIN)
  await expect(question).toBeHidden()
  for (const key of ['App-Token', 'App-Refresh-Token', 'tenant-id', 'ustore_permissions']) {
    expect(await app.stored(key)).toBeUndefined()
  }

  await submitLogin(app, office.credentials('driver'))
  await app.expectRoute(ORDER_LIST)
  expect(await app.stored('ustore_nick')).toBe('田中 健太')
})
