/*
 * Drives the app as a signed-in driver and checks how its stack of pages behaves under back,
 * reload, typed addresses, a new release, a language switch and a double tap. `frames` counts the
 * pages on the stack and `expectRoute` checks which one is on top. `app.screen` looks at the top
 * page, whereas `app.page` sees the whole document, covered pages included.
 */
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { addFreeOrders } from './support/orders.ts'
import { ORDER_LIST } from './support/pages.ts'
import { button, cards, dialog, frames, tab } from './support/screen.ts'

const ORDER_DETAIL = '/pages/order/orderDetail'
const PARKING_FORM = '/pages/form/parking/save'

/**
 * Reads the offset of the page's own scrolling element, as it is `main` that scrolls.
 */
const scrollTop = (app: App) => app.screen.getByRole('main').evaluate((scroller) => scroller.scrollTop)

test.beforeEach(({ app }) => app.signIn('driver'))

test('a covered page keeps its state and scroll position, and the address follows the top', async ({
  app,
  office,
}) => {
  // Added before the list loads, so that it is long enough to scroll and has the sixth card used
  // below.
  await addFreeOrders(office, 4)
  await app.open(ORDER_LIST)
  await tab(app, '订单池').click()
  const lowerCard = cards(app).nth(5)
  await lowerCard.evaluate((card) => card.scrollIntoView({ block: 'center' }))
  const position = await scrollTop(app)
  // Without this, a list that never scrolled would pass the later comparison with 0 against 0.
  expect(position).toBeGreaterThan(0)

  await lowerCard.getByRole('link').click()
  await app.expectRoute(ORDER_DETAIL)
  await expect(app.page).toHaveURL(/#\/pages\/order\/orderDetail\?id=\d+/)
  // Searched in the whole document, because the covered list is still there and must merely be
  // hidden.
  await expect(app.page.getByRole('tab', { name: '订单池' })).toBeHidden()

  // Counted before going back; the same count afterwards shows that the list was kept and not
  // loaded again.
  const listCalls = app.calls('/app/order/list').length
  await app.page.goBack()
  await expect(app.page).toHaveURL(/#\/pages\/order\/index$/)
  await expect(tab(app, '订单池')).toHaveAttribute('aria-selected', 'true')
  expect(await scrollTop(app)).toBe(position)
  // Focus returns to the link that opened the detail page, which matters to keyboard users.
  await expect(lowerCard.getByRole('link')).toBeFocused()
  expect(app.calls('/app/order/list')).toHaveLength(listCalls)

  await lowerCard.getByRole('link').click()
  await app.expectRoute(ORDER_DETAIL)
  await app.page.reload()
  await app.expectRoute(ORDER_DETAIL)
  // A reload rebuilds only the top page, so there is nothing to go back to and the way out is the
  // home button.
  await expect(frames(app)).toHaveCount(1)
  await app.screen.getByRole('button', { name: '首页' }).click()
  await app.expectRoute(ORDER_LIST)
})

test('back closes the top sheet before the page, and the input below survives both', async ({ app }) => {
  await app.open('/pages/form/parking/detail?id=4')
  await app.screen.getByRole('button', { name: '修改' }).click()
  await app.expectRoute(PARKING_FORM)
  await app.screen.getByLabel('备注').fill('4階 C-3')
  await app.screen.getByRole('button', { name: /^车辆选择/ }).click()
  await expect(app.screen.getByRole('dialog')).toBeVisible()

  // This first step back is spent on the sheet; the form stays on top.
  await app.page.goBack()
  await expect(app.screen.getByRole('dialog')).toBeHidden()
  await app.screen.getByRole('button', { name: '修改' }).click()
  await app.expectRoute('/pages/form/success')
  // The form still lies below the success page, so its input must be there on return.
  await app.screen.getByRole('banner').getByRole('button', { name: '返回' }).click()
  await expect(app.screen.getByLabel('备注')).toHaveValue('4階 C-3')

  await app.page.goBack()
  await app.expectRoute('/pages/form/parking/detail')
})

test('a typed address starts a new stack, and an unknown one opens nothing', async ({ app }) => {
  await app.open(ORDER_LIST)
  await cards(app).first().getByRole('link').click()
  await expect(frames(app)).toHaveCount(2)

  // Only the hash changes, so the document is not reloaded and the running app has to handle the
  // address itself.
  await app.page.goto(`/#${PARKING_FORM}`)
  await app.expectRoute(PARKING_FORM)
  await expect(frames(app)).toHaveCount(1)

  // The start of a real route but no route itself: the app shows a toast and puts the old address
  // back.
  await app.page.goto('/#/pages/form/parking')
  await app.expectToast('无法打开该页面')
  await expect(app.page).toHaveURL(`/#${PARKING_FORM}`)
  await app.open('/pages/nowhere')
  await app.expectRoute(ORDER_LIST)
})

test('a tab left open over a release offers to reload and keeps the draft, but not merely without a network', async ({
  app,
  page,
}) => {
  await app.open(`${PARKING_FORM}?car_id=1&car_number=1`)
  // The launch has to be over before scripts are blocked, so that only pages not yet loaded fail.
  await app.finishLaunch()
  await app.screen.getByLabel('备注').fill('4階 C-3')
  await page.route('**/assets/*.js', (route) => route.abort())
  await page.goto('/#/pages/mine/index')
  await app.expectToast('无法打开该页面')
  await app.settle()
  // The server's page still names the script that is running, so this counts as a network failure
  // and brings no offer to reload.
  await expect(dialog(app)).toHaveCount(0)

  // Vue's own file outlives a release; the app's script does not.
  const served = await (await page.request.get('/')).text()
  // Imitates a release by giving the start script another name in the server's page, for example
  // start-abc.js becomes start-next.js.
  const released = served.replace(/start-[\w-]+\.js/, 'start-next.js')
  // Served only once, so that the reload after the dialog gets the real page again.
  await page.route('/', (route) => route.fulfill({ body: released, contentType: 'text/html' }), { times: 1 })
  await page.goto('/#/pages/form/inspection/save')
  await expect(dialog(app)).toContainText('应用已更新')
  // Lifted before the answer, as the reload needs the scripts.
  await page.unroute('**/assets/*.js')
  await button(dialog(app), '确定').click()
  await expect(dialog(app)).toHaveCount(0)
  await expect(app.screen.getByLabel('备注')).toHaveValue('4階 C-3')
})

test('a language switch reaches texts and titles, and survives a restart', async ({ app }) => {
  await app.open(ORDER_LIST)
  await app.screen.getByRole('button', { name: /Language/ }).click()
  await app.screen.getByText('English').click()
  await expect(tab(app, 'Pool')).toBeVisible()

  // Opens the app afresh, so English must come from what was stored and not from memory.
  await app.open(PARKING_FORM)
  await expect(app.screen.getByRole('banner')).toHaveText('Parking Record')
  await expect(app.page).toHaveTitle('Parking Record')
  await expect(app.page.locator('html')).toHaveAttribute('lang', 'en')
  await expect(app.screen.getByRole('button', { name: 'Submit' })).toBeVisible()
})

test('the second tap of a double tap on an answer reaches nothing, and the next tap counts', async ({
  app,
}) => {
  await app.open('/pages/mine/index')
  // Counts in a data attribute the clicks that reach the page beneath the dialog.
  await app.screen
    .getByRole('main')
    .evaluate((main) =>
      main.addEventListener('click', () => (main.dataset.taps = `${Number(main.dataset.taps ?? 0) + 1}`)),
    )
  await button(app, '退出登录').click()
  // The first tap closes the dialog, so the second could fall through to the page below.
  await button(dialog(app), '取消').dblclick()
  await button(app, '退出登录').click()
  await expect(dialog(app)).toContainText('确定退出系统吗？')
  // Two taps on the logout button make 2; a tap that fell through would make it 3.
  await expect(app.screen.getByRole('main')).toHaveAttribute('data-taps', '2')
})
