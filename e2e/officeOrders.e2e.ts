/*
 * Follows a manager's work on orders: narrowing the list, changing, cancelling and deleting an
 * order, reaching its customer, and setting a garage's dispatch. Steps share one page and one set
 * of server data, so their order matters: a request refused in one step is still in the record
 * that the next one reads. `app.fail` and `app.hold` shape single answers, and results are checked
 * on screen, in the recorded requests and in the office's rows.
 */
import { dayText } from '../sandbox/core/time.ts'
import { choose, picker } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { MINE } from './support/pages.ts'
import { button, clipboard, dial, dialog, row, tab } from './support/screen.ts'

const LIST_PAGE = '/pages/mine/order/index'
const DETAIL_PAGE = '/pages/mine/order/detail'
const SEARCH = 'GET /car/order/page'

test('the office narrows the orders by tab and filter', async ({ app }) => {
  const orders = app.screen.getByRole('link')
  await app.openAs('manager', LIST_PAGE)
  await expect(orders).toHaveCount(10)

  await test.step('a second tap on a status shows all again', async () => {
    await tab(app, '已取消').click()
    // The list must consist of this one row; a second order in the tab would fail the check.
    await expect(orders).toHaveText([/MV260841018/])
    await tab(app, '已取消').click()
    await expect(tab(app, '全部')).toHaveAttribute('aria-selected', 'true')
    await expect(orders).toHaveCount(10)
  })

  await test.step('a filter that was not confirmed does not reach the next page', async () => {
    await button(app, '筛选').click()
    // Closing the dialog must discard this text. The second page then brings the list from 10 to
    // 20, which a search for 'nothing' could not be expected to do.
    await app.screen.getByLabel('订单号').fill('nothing')
    await button(dialog(app, '筛选订单'), '关闭').click()
    await orders.last().scrollIntoViewIfNeeded()
    await expect(orders).toHaveCount(20)
  })

  await test.step('filters add to the tab', async () => {
    await button(app, '筛选').click()
    // Empties the form first, so that the number typed in the previous step does not join this
    // filter.
    await button(app, '重置').click()
    await choose(app, '还车司机', '田中 健太')
    await button(app, '确认筛选').click()
    await tab(app, '待还车').click()
    await expect(orders).toHaveText([/41011/, /41005/, /41003/])
    // Equality covers the whole query, so a leftover order number or date would show up here.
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
    await picker(app, '还车时间').click()
    // `slice(8)` leaves the day of the month, and `Number` turns '05' into 5, as the calendar
    // writes it. Being exact, '5' does not also pick '15' or '25'.
    await app.screen.getByRole('gridcell', { name: `${Number(dayText().slice(8))}`, exact: true }).click()
    // One tapped day is enough to confirm; it serves as the whole range.
    await button(dialog(app, '请选择还车日期'), '确认').click()
    await button(app, '确认筛选').click()
    await expect(orders).toHaveText([/41005/, /41003/])
  })

  await orders.first().click()
  await app.expectRoute(DETAIL_PAGE)
  await expect(row(app, '订单号')).toHaveText('MV260841005')
})

test('the office edits an order, cancels it with a deduction and deletes it', async ({ app, office }) => {
  // A field unknown to the app must survive the round trip through the edit form.
  await office.patch('orders', 1, { channelRef: 'unknown to the app' })
  await app.openAs('manager', LIST_PAGE)
  await tab(app, '待取车').click()

  await test.step('nothing can be done to an order that has not loaded', async () => {
    // Only the first load fails; the retry button then fetches the order that the remaining steps
    // use.
    await app.fail('GET /app/order/1', { status: 500 }, { times: 1 })
    await app.screen.getByRole('link', { name: 'MV260841001' }).click()
    await expect(button(app, '重试')).toBeVisible()
    await expect(button(app, '订单变更')).toBeHidden()
    await button(app, '重试').click()
  })

  await test.step('a failed change keeps what was entered', async () => {
    await button(app, '订单变更').click()
    await choose(app, '还车地址', '新千歳')
    // Refused once, so the dialog stays open and must still show the address that was picked.
    await app.fail('PUT /car/order/update', { body: { code: 400, msg: '订单已锁定' } }, { times: 1 })
    await button(app, '确认').click()
    await app.expectToast('订单已锁定')
    await expect(picker(app, '还车地址')).toContainText('新千歳')
    // Closes the form, so that the next step opens it anew and enters the address itself.
    await button(dialog(app, '订单变更'), '取消').click()
  })

  await test.step('an edit goes out once, whole and traced', async () => {
    await button(app, '订单变更').click()
    await choose(app, '还车地址', '新千歳')
    // The save is kept waiting so that the second click and the check on the cancel button both
    // fall while it is under way.
    const held = await app.hold('PUT /car/order/update')
    await button(app, '确认').dblclick()
    await held.arrived
    await expect(button(dialog(app, '订单变更'), '取消')).toBeDisabled()
    held.release()
    await expect(row(app, '还车地点')).toContainText('新千歳')
    // The first recorded save is the one refused in the step before, so it is skipped. `call` is
    // the save made here, and a double click that sent two would leave the second in `repeats`.
    const [, call, ...repeats] = app.calls('PUT /car/order/update')
    expect(repeats).toEqual([])
    expect(call?.body).toMatchObject({ id: 1, channelRef: 'unknown to the app' })
    // The action's name is percent-encoded in the header, which cannot hold Chinese text directly.
    expect(decodeURIComponent(call?.headers['x-oper-action'] ?? '')).toBe('提交订单变更')
  })

  await test.step('a car chosen by hand goes out with its id and its plate', async () => {
    // The second car in the office's rows supplies both the plate to pick and the id to expect.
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
    // This note is cancelled, then looked for twice: in the order's row, and in the body of the
    // status change that follows.
    await dialog(app, '订单变更').getByLabel('订单备注').fill('算了')
    await button(dialog(app, '订单变更'), '取消').click()
    await expect(row(app, '订单备注')).not.toHaveText('算了')
    await button(app, '修改状态').click()
    await choose(app, '订单状态', '未确认')
    await button(app, '确认').click()
    await expect(row(app, '订单状态')).toHaveText('未确认')
    expect(JSON.stringify((await app.lastCall('PUT /car/order/status')).body)).not.toContain('算了')
  })

  await test.step('a deduction starts at the total and may not exceed it', async () => {
    const deduction = dialog(app, '订单取消').getByLabel('取消扣款金额')
    await button(app, '订单取消').click()
    await button(app, '确认').click()
    await app.expectToast('请选择取消类别')
    await choose(app, '取消类别', '有责')
    // The field starts at the order's total. Of the values tried, -1 is refused as not entered,
    // 23101 as one above the total, and 7700 is accepted.
    await expect(deduction).toHaveValue('23100')
    await deduction.fill('-1')
    await button(app, '确认').click()
    await app.expectToast('请输入取消扣款金额')
    await deduction.fill('23101')
    await button(app, '确认').click()
    await app.expectToast('取消扣款金额不能超过订单总金额')
    await deduction.fill('7700')
    await button(app, '确认').click()
    await expect(row(app, '订单状态')).toHaveText('已取消')
    await expect(row(app, '取消扣款金额')).toHaveText('7700 JPY')
    // Just one cancellation went out, so the three refused attempts were stopped before any
    // request.
    expect(app.calls('PUT /car/order/cancelOrder')).toMatchObject([
      { body: { isResponsible: 1, cancelMoney: 7700 } },
    ])
  })

  await button(app, '删除').click()
  await button(dialog(app, '提示'), '确定').click()
  await app.expectRoute(LIST_PAGE)
  expect((await office.rows('orders')).map(({ id }) => id)).not.toContain(1)
})

test('the office reaches the customer and the change-of-car form, and leaves a deleted order', async ({
  app,
}) => {
  // Goes straight to the order by its address, which decides where the deletion at the end leads.
  await app.openAs('manager', `${DETAIL_PAGE}?id=1`)
  await expect(row(app, '邮箱')).toContainText('chen.meiling@mail.example')
  expect(await dial(app)).toBe('tel:8613800000101')
  await row(app, '航班号').getByRole('button', { name: '复制' }).click()
  await app.expectToast('复制成功')
  expect(await clipboard(app)).toBe('CA925')

  await button(app, '中途换车').click()
  await app.expectRoute('/pages/form/change/save')
  // Leaves the form unsaved and returns to the order.
  await app.page.goBack()

  // Opened by its address, the page has no list below it to go back to.
  await button(app, '删除').click()
  await button(dialog(app, '提示'), '确定').click()
  await app.expectRoute(MINE)
})

test('dispatch settings are saved, and a refused one is taken back', async ({ app, office }) => {
  const garage = app.screen.getByRole('row').nth(1)
  const dispatch = garage.getByRole('switch')
  const days = garage.getByRole('button')
  // Waits for the dialog to close, which would otherwise cover the switch and the cell used next.
  async function enterDays(count: string) {
    await days.click()
    await app.screen.getByPlaceholder('请输入派单天数').fill(count)
    await app.page.keyboard.press('Enter')
    await expect(app.page.getByRole('dialog')).toBeHidden()
  }
  await app.openAs('manager', '/pages/mine/delivery/index')

  // Refuses one update, so the switch turned off here must return to on; later updates go through.
  await app.fail('PUT /app/garage', { body: { code: 400, msg: '车库已锁定' } }, { times: 1 })
  await dispatch.click()
  await app.expectToast('车库已锁定')
  await expect(dispatch).toBeChecked()
  await enterDays('365')
  // The refused 365 leaves the former value of 3 in place.
  await expect(days).toHaveText(/^3\s*天$/)

  await enterDays('7')
  await dispatch.click()
  await expect(days).toBeEnabled()
  await expect(dispatch).not.toBeChecked()
  // The row is polled, since the server's data may change a little after the screen does. The
  // switch is stored as the text '0', the days as a number.
  await expect
    .poll(async () => (await office.rows('garages'))[0])
    .toMatchObject({ grabbingStatus: '0', grabbingDays: 7 })
})
