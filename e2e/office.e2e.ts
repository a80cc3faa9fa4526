/*
 * Walks a manager through the office pages: the order list with its filters, changes to an order,
 * payment links and dispatch settings. The steps inside a test run in sequence on the same data,
 * so what one leaves behind, such as a filter or an expired link, is where the next begins. Checks
 * pair what the screen shows with the requests recorded by `app` or the rows read through
 * `office`. The helpers below find controls by accessible name, so a changed label breaks them.
 */
import { dayText } from '../sandbox/core/time.ts'
import type { PaymentOrder } from '../sandbox/orders/paymentSeed.ts'
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { clipboard, dial, row, tab } from './support/orders.ts'
import { scanQrCode } from './support/qrCode.ts'

const LIST_PAGE = '/pages/mine/order/index'
const DETAIL_PAGE = '/pages/mine/order/detail'
const SEARCH = 'GET /car/order/page'
const CREATE_LINK = 'POST /api/payment/createPaymentOrder'

/**
 * Names are matched whole by default here; otherwise '确认' would also find '确认筛选', and '取消' would
 * find '订单取消'.
 */
const button = (app: App, name: string) => app.screen.getByRole('button', { name, exact: true })
const dialog = (app: App, name: string) => app.page.getByRole('dialog', { name, exact: true })
/**
 * Looks inside one dialog only, for names such as '取消' or '确定' that several places may share.
 */
const press = (app: App, title: string, name: string) =>
  dialog(app, title).getByRole('button', { name, exact: true }).click()
/**
 * A picker's name begins with its label and may go on with the chosen value, so only the start is
 * matched. The label is used as a pattern, not escaped: '待支付 ?重新生成' below relies on this for its
 * optional space.
 */
const field = (app: App, label: string) => app.screen.getByRole('button', { name: new RegExp(`^${label}`) })

/**
 * Takes several options for a picker with multiple choice; where such a picker needs confirming,
 * the caller does it.
 */
async function choose(app: App, label: string, ...options: string[]) {
  await field(app, label).click()
  for (const name of options) await app.screen.getByRole('option', { name }).click()
}

test('the office narrows the orders by tab and filter', async ({ app }) => {
  // A locator is looked up afresh at each use, so this one follows the list through every tab and
  // filter.
  const orders = app.screen.getByRole('link')
  await app.signIn('manager')
  await app.open(LIST_PAGE)
  await expect(orders).toHaveCount(10)

  await test.step('a second tap on a status shows all again', async () => {
    await tab(app, '已取消').click()
    // An array asks for exactly these rows in this order, so a single entry also means a single
    // order.
    await expect(orders).toHaveText([/MV260841018/])
    await tab(app, '已取消').click()
    await expect(tab(app, '全部')).toHaveAttribute('aria-selected', 'true')
    await expect(orders).toHaveCount(10)
  })

  await test.step('a filter that was not confirmed does not reach the next page', async () => {
    await button(app, '筛选').click()
    // The text is a draft that is closed unconfirmed. Scrolling then loads the second page, 10 +
    // 10 = 20; a request that carried the draft would have asked for an order called 'nothing'.
    await app.screen.getByLabel('订单号').fill('nothing')
    await press(app, '筛选订单', '关闭')
    await orders.last().scrollIntoViewIfNeeded()
    await expect(orders).toHaveCount(20)
  })

  await test.step('filters add to the tab', async () => {
    await button(app, '筛选').click()
    // Clears the draft left by the step above; the exact query below would show any remainder.
    await button(app, '重置').click()
    await choose(app, '还车司机', '田中 健太')
    await button(app, '确认筛选').click()
    await tab(app, '待还车').click()
    await expect(orders).toHaveText([/41011/, /41005/, /41003/])
    // Compared whole: the driver goes out as both id and name, the tab as a status, and no other
    // filter may be present.
    expect((await app.lastCall(SEARCH)).query).toEqual({
      'statuses[0]': '2',
      returnUserId: '4',
      returnUsername: '田中 健太',
      pageNum: '1',
      pageNo: '1',
      pageSize: '10',
    })
  })

  await test.step('a day on the calendar is a range of its own', async () => {
    await button(app, '筛选').click()
    await field(app, '还车时间').click()
    // The day is cut from the date text and passed through `Number` to drop a leading zero: '05'
    // becomes '5'. The exact match keeps '5' from finding '15'.
    await app.screen.getByRole('gridcell', { name: `${Number(dayText().slice(8))}`, exact: true }).click()
    await press(app, '请选择还车日期', '确认')
    await button(app, '确认筛选').click()
    // Order 41011 drops out, while the driver and the tab from the step before still apply.
    await expect(orders).toHaveText([/41005/, /41003/])
  })

  await orders.first().click()
  await app.expectRoute(DETAIL_PAGE)
  await expect(row(app, '订单号')).toHaveText('MV260841005')
})

test('the office edits an order, cancels it with a deduction and deletes it', async ({ app, office }) => {
  // Adds a field the app knows nothing of; the edit below must send it back unchanged, or saving
  // would lose it.
  await office.patch('orders', 1, { channelRef: 'unknown to the app' })
  await app.signIn('manager')
  await app.open(LIST_PAGE)
  await tab(app, '待取车').click()

  await test.step('nothing can be done to an order that has not loaded', async () => {
    // The fault lasts for one request, so the retry gets the real order and the next steps can
    // work on it.
    await app.fail('GET /app/order/1', { status: 500 }, { times: 1 })
    await app.screen.getByRole('link', { name: 'MV260841001' }).click()
    await expect(button(app, '重试')).toBeVisible()
    await expect(button(app, '订单变更')).toBeHidden()
    await button(app, '重试').click()
  })

  await test.step('an edit goes out once, whole and traced', async () => {
    await button(app, '订单变更').click()
    await choose(app, '还车地址', '新千歳')
    // Holding the answer keeps the first save open while the second click of the double click
    // lands.
    const held = await app.hold('PUT /car/order/update')
    await button(app, '确认').dblclick()
    await held.arrived
    held.release()
    await expect(row(app, '还车地点')).toContainText('新千歳')
    // Any request beyond the first ends up in `repeats`, which must be empty.
    const [call, ...repeats] = app.calls('PUT /car/order/update')
    expect(repeats).toEqual([])
    expect(call?.body).toMatchObject({ id: 1, channelRef: 'unknown to the app' })
    // Header values cannot carry Chinese characters as they are, so the action's name travels
    // percent-encoded.
    expect(decodeURIComponent(call?.headers['x-oper-action'] ?? '')).toBe('提交订单变更')
  })

  await test.step('a car chosen by hand goes out with its id and its plate', async () => {
    // Plate and id are taken from the same row, so a request that pairs the plate with another
    // car's id fails.
    const car = (await office.rows('cars')).at(1)
    await button(app, '人工换车').click()
    await choose(app, '分配车牌号', String(car?.carNumber))
    await button(app, '确认').click()
    await expect(row(app, '分配车牌')).toHaveText(String(car?.carNumber))
    const { body } = await app.lastCall('PUT /car/order/operator')
    expect(body).toMatchObject({ carId: car?.id, carNumber: car?.carNumber })
  })

  await test.step('an abandoned edit neither shows nor goes out with the next change', async () => {
    await button(app, '订单变更').click()
    await dialog(app, '订单变更').getByLabel('订单备注').fill('算了')
    await press(app, '订单变更', '取消')
    await expect(row(app, '订单备注')).not.toHaveText('算了')
    await button(app, '修改状态').click()
    await choose(app, '订单状态', '未确认')
    await button(app, '确认').click()
    await expect(row(app, '订单状态')).toHaveText('未确认')
    // Searching the whole body as text finds the abandoned note under whatever key it might
    // travel.
    expect(JSON.stringify((await app.lastCall('PUT /car/order/status')).body)).not.toContain('算了')
  })

  await test.step('a deduction starts at the total and may not exceed it', async () => {
    const deduction = dialog(app, '订单取消').getByLabel('取消扣款金额')
    await button(app, '订单取消').click()
    await button(app, '确认').click()
    await expect(app.toast).toHaveText('请选择取消类别')
    await choose(app, '取消类别', '有责')
    // Picking the liable category fills in the order's total, 23100. One yen more is refused, and
    // 7700 goes through.
    await expect(deduction).toHaveValue('23100')
    await deduction.fill('23101')
    await button(app, '确认').click()
    await expect(app.toast).toHaveText('取消扣款金额不能超过订单总金额')
    await deduction.fill('7700')
    await button(app, '确认').click()
    await expect(row(app, '订单状态')).toHaveText('已取消')
    await expect(row(app, '取消扣款金额')).toHaveText('7700 JPY')
    // The array allows one request only, so the attempts refused for a missing category and for
    // 23101 stayed on the phone.
    expect(app.calls('PUT /car/order/cancelOrder')).toMatchObject([
      { body: { isResponsible: 1, cancelMoney: 7700 } },
    ])
  })

  await button(app, '删除').click()
  await press(app, '提示', '确定')
  await app.expectRoute(LIST_PAGE)
  expect((await office.rows('orders')).map(({ id }) => id)).not.toContain(1)
})

test('the office reaches the customer and the change-of-car form, and leaves a deleted order', async ({
  app,
}) => {
  await app.signIn('manager')
  await app.open(`${DETAIL_PAGE}?id=1`)
  await expect(row(app, '邮箱')).toContainText('chen.meiling@mail.example')
  expect(await dial(app)).toBe('tel:8613800000101')
  await row(app, '航班号').getByRole('button', { name: '复制' }).click()
  await expect(app.toast).toHaveText('复制成功')
  expect(await clipboard(app)).toBe('CA925')

  await button(app, '中途换车').click()
  await app.expectRoute('/pages/form/change/save')
  // Returns to the order, which is deleted next.
  await app.page.goBack()

  // Opened by its address, the page has no list below it to go back to.
  await button(app, '删除').click()
  await press(app, '提示', '确定')
  await app.expectRoute('/pages/mine/index')
})

test('a payment link is made once, renewed when it has expired, and saved as a code', async ({
  app,
  office,
  page,
}) => {
  // Reads the rows anew at each call and keeps those of this order, so other orders' payments do
  // not disturb the counts.
  const payments = async () =>
    (await office.rows<PaymentOrder>('paymentOrders')).filter(({ orderId }) => orderId === 'MV260841018')
  // What the server should receive. The descriptions are joined by a comma here, while the field
  // on screen shows them the other way round with '、' between them.
  const bill = { currency: 'USD', orderId: 'MV260841018', description: '燃料代,延長料金', remark: '补差价' }
  const log = '/pages/order/payLogs?orderId=MV260841018'
  await app.signIn('manager')

  await test.step('a double tap makes one link', async () => {
    await app.open(LIST_PAGE)
    await tab(app, '已取消').click()
    await button(app, '支付链接').click()
    await app.screen.getByLabel('订单金额').fill('120.5')
    await choose(app, '货币类型', 'USD')
    await choose(app, '账单描述', '燃料代', '延長料金')
    await dialog(app, '选择账单描述').getByRole('button', { name: /^确/ }).click()
    await expect(field(app, '账单描述')).toHaveText('延長料金、燃料代')
    await press(app, '生成支付链接', '确定')
    await expect(app.toast).toHaveText('请输入账单描述')
    await app.screen.getByLabel('账单备注').fill(bill.remark)
    const held = await app.hold(CREATE_LINK)
    await button(app, '确定').dblclick()
    await held.arrived
    // Closing is tried while the link is being made; the dialog must stay, with its cancel button
    // disabled.
    await press(app, '生成支付链接', '关闭')
    await expect(button(app, '取消')).toBeDisabled()
    held.release()
    await button(app, '复制链接').click()
    await expect(app.toast).toHaveText('复制成功')
    // One body in all: neither the refused attempt nor the second tap sent anything. The amount
    // travels as the text '120.5' and is stored as a number.
    expect(app.calls(CREATE_LINK).map(({ body }) => body)).toEqual([{ ...bill, amountValue: '120.5' }])
    expect(await payments()).toMatchObject([{ paymentUrl: await clipboard(app) }])
  })

  await test.step('the log lists it, and copies it as it is', async () => {
    await app.open(log)
    await expect(row(app, '金额')).toHaveText('120.5 USD')
    await button(app, '点击复制').click()
    await expect(app.toast).toHaveText('复制成功')
    // Copying a link that is still valid must not create another.
    expect(await payments()).toHaveLength(1)
  })

  await test.step('once expired it is made again before it is handed out', async () => {
    for (const { id } of await payments()) {
      // Moves the expiry far into the past, so that the link has lapsed without any waiting.
      await office.patch('paymentOrders', id, { paymentSessionExpiryTime: '2020-01-01 00:00:00' })
    }
    await app.open(log)
    // A success code without a link counts as a failure and must not open the code dialog.
    await app.fail(CREATE_LINK, { body: { code: 0, msg: '' } }, { times: 1 })
    await button(app, '生成二维码').click()
    await expect(app.toast).toHaveText('生成支付链接失败')
    await expect(dialog(app, '支付二维码')).toBeHidden()

    // Both taps come before the loading mask can take the second.
    await field(app, '待支付 ?重新生成').evaluate((link: HTMLElement) => [link.click(), link.click()])
    await expect(app.toast).toHaveText('复制成功')
    await expect(button(app, '点击复制')).toBeVisible()
    // The expired row stays, and the double tap adds just one row, with the same bill and the link
    // that was copied.
    expect(await payments()).toMatchObject([{}, { ...bill, amount: 120.5, paymentUrl: await clipboard(app) }])
  })

  await test.step('the saved picture scans as the new link', async () => {
    await button(app, '生成二维码').click()
    // Waiting starts together with the click, so a quick download is not missed.
    const [download] = await Promise.all([page.waitForEvent('download'), button(app, '保存图片').click()])
    await expect(app.toast).toHaveText('已保存到相册')
    expect(await scanQrCode(page, await download.path())).toBe((await payments()).at(-1)?.paymentUrl)
    // Still two rows: showing the code for a valid link reuses it.
    expect(await payments()).toHaveLength(2)
  })
})

test('dispatch settings are saved, and a refused one is taken back', async ({ app, office }) => {
  // This row shows the garage that comes first in the office's rows, as the last check relies on.
  const garage = app.screen.getByRole('row').nth(1)
  const dispatch = garage.getByRole('switch')
  const days = garage.getByRole('button')
  // Returns only when the dialog has gone, so that the next click lands on the table.
  async function enterDays(count: string) {
    await days.click()
    await app.screen.getByPlaceholder('请输入派单天数').fill(count)
    await app.page.keyboard.press('Enter')
    await expect(app.page.getByRole('dialog')).toBeHidden()
  }
  await app.signIn('manager')
  await app.open('/pages/mine/delivery/index')

  // The refusal comes as a code in the body, and the switch must go back to on.
  await app.fail('PUT /app/garage', { body: { code: 400, msg: '车库已锁定' } }, { times: 1 })
  await dispatch.click()
  await expect(app.toast).toHaveText('车库已锁定')
  await expect(dispatch).toBeChecked()
  await enterDays('365')
  // 365 is not taken over; the cell keeps its 3 days.
  await expect(days).toHaveText(/^3\s*天$/)

  await enterDays('7')
  await dispatch.click()
  await expect(days).toBeEnabled()
  await expect(dispatch).not.toBeChecked()
  expect((await office.rows('garages'))[0]).toMatchObject({ grabbingStatus: '0', grabbingDays: 7 })
})
