/*
 * Runs the accessibility check over the main screens and expects it to find nothing. `visit` opens
 * a route, waits for its data and hands over to `check`; a form that must be filled first calls
 * `check` directly. The last test plants two faults to show that an empty result means something.
 */
import { findBarriers } from './support/accessibility.ts'
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { addPhotos, tick } from './support/formSteps.ts'
import { confirmOrder } from './support/handoverSteps.ts'

const ORDER = 'MV260841001'

// Tall enough for a whole form: the contrast of what is scrolled out of sight is not judged.
test.use({ viewport: { width: 360, height: 6000 } })

/**
 * A soft expectation records the failure and lets the test go on, so one bad screen does not hide
 * the results of those after it.
 */
const check = async (app: App, screen: string) =>
  expect.soft(await findBarriers(app.page), screen).toEqual([])

/** `landmark` is a text that shows only once the page has its data. */
async function visit(app: App, route: string, landmark: string) {
  await app.open(route)
  await app.screen.getByText(landmark).first().waitFor()
  // The landmark can already be there while the loading sign still is, and the check would then
  // judge a page in between.
  await expect(app.loading).toBeHidden()
  await check(app, route)
}

test('the main road has no serious barrier', async ({ app }) => {
  test.slow()
  await visit(app, '/pages/login', '我已阅读并同意')

  await app.signIn('driver')
  await visit(app, '/pages/order/index', ORDER)
  await visit(app, '/pages/order/orderDetail?id=1', '群聊')

  await app.open(`/pages/form/get_car/save?order_id=${ORDER}`)
  await confirmOrder(app)
  await addPhotos(app, '车辆照片')
  await tick(app, 'チャイルドシート')
  await tick(app, '现金')
  await check(app, 'the live pick-up form')

  await app.signIn('admin')
  await visit(app, '/pages/form/get_car/detail?id=8', '手续办理')
  await visit(app, '/pages/mine/index', '审核中心')
  await visit(app, '/pages/mine/setting/index', '缓存管理')
})

test('the conversation list, the fleet and the accident form have no serious barrier', async ({ app }) => {
  test.slow()
  await app.signIn('manager')
  await visit(app, '/pages/message/index', '成田 配車チーム')
  await visit(app, '/pages/mine/car/manage', '17')
  await visit(app, '/pages/mine/car/detail?id=1', '8020-1100-4500-1001')
  await visit(app, '/pages/form/accident/save?accident_id=1', '发票明细')
})

test('the check notices a nameless button and faint text', async ({ app, page }) => {
  await app.signIn('driver')
  await app.open('/pages/order/orderDetail?id=1')
  // Grey #ccc on white has a contrast of about 1.6 to 1, where normal text needs 4.5. The exact
  // list of two also shows that the page adds no fault of its own.
  await app.screen.getByRole('heading', { name: '派车信息' }).evaluate((heading) => {
    heading.insertAdjacentHTML(
      'afterend',
      '<button></button><p style="color: #ccc; background: #fff">faint</p>',
    )
  })
  expect(await findBarriers(page)).toEqual([
    expect.stringMatching(/^button-name/),
    expect.stringMatching(/^color-contrast/),
  ])
})
