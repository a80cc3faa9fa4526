/*
 * Checks that switched-off features stay out of reach for an administrator too: they get no tab,
 * their routes are refused, and messaging causes no traffic. The tests share the sign-in as
 * `admin`, so a refusal cannot be put down to a lesser account.
 */
import { expect, test } from './support/index.ts'
import { ORDER_LIST } from './support/pages.ts'

test.beforeEach(({ app }) => app.signIn('admin'))

test('an administrator gets no tab of a switched-off feature', async ({ app }) => {
  await app.open()
  await expect(app.screen.getByRole('navigation').getByRole('button')).toHaveText([
    '订单',
    '车辆管理',
    '我的',
  ])
})

test('the routes of switched-off features are closed even to an administrator', async ({ app, page }) => {
  for (const route of [
    '/pages/message/index',
    '/pages/contacts/index',
    '/pages/common/chooseLocation',
    '/pages/form/voucher/index',
    '/pages/form/used/save',
  ]) {
    // Starts the round from a page that is allowed, so that the address has to change and be
    // refused anew.
    await app.open(ORDER_LIST)
    await page.goto(`/#${route}`)
    await app.expectToast('暂无页面访问权限')
    await expect(page).not.toHaveURL(`/#${route}`)
  }
})

test('with messaging off, none of it is loaded or asked for', async ({ app, page }) => {
  const addresses: string[] = []
  // Both listeners are in place before the app opens, or its first requests would be missing from
  // the list.
  page.on('request', (request) => addresses.push(request.url()))
  page.on('websocket', (socket) => addresses.push(socket.url()))
  await app.open(ORDER_LIST)
  // The shell asks for it after it would have loaded messaging.
  await app.lastCall('/app/version/check')
  expect(addresses.filter((address) => /messagingModules|\/im\//.test(address))).toEqual([])
})
