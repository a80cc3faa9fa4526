import { dayText } from '../sandbox/core/time.ts'
import { orderNumber } from '../sandbox/orders/seed.ts'
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { card } from './support/orders.ts'
import { ORDER_LIST } from './support/pages.ts'
import {
  answerDialog,
  button,
  cards,
  dialog,
  pullDown,
  retryFailedPage,
  scrollToEnd,
  tab,
} from './support/screen.ts'

const LIST = 'GET /app/order/list'
const DAY = 24 * 3_600_000

const openFilter = (app: App) => app.screen.getByRole('button', { name: '筛选' }).click()

test('the first cards do not wait for the side requests, and a card follows its order', async ({
  app,
  office,
}) => {
  await app.signIn('driver')
  const held = await Promise.all(
    ['/app/order/pool', '/system/user/simple-list', '/car/manager/tree', '/app/store/list'].map((path) =>
      app.hold(path),
    ),
  )
  await app.open(ORDER_LIST)

  await expect(cards(app)).toHaveCount(10)
  await expect(app.screen.getByRole('tab')).toHaveText([
    /全部订单\s*13/,
    /待取车\s*5/,
    /待还车\s*6/,
    /订单池\s*$/,
  ])
  await expect(card(app, 1, '取')).toContainText(
    /待取车.*成田空港店.*成田 500 わ 12-34.*携程API.*已购保险.*田中 健太/s,
  )
  for (const { release } of held) release()
  await expect(tab(app, '订单池')).toHaveText(/9/)

  await office.patch('orders', 1, { status: 4 })
  await card(app, 1, '取').click({ position: { x: 60, y: 68 } })
  await app.expectRoute('/pages/order/orderDetail')
  await expect(app.screen).toContainText('已取消')
  await app.page.goBack()
  await app.expectRoute(ORDER_LIST)
  await expect(card(app, 1, '取')).toContainText('已取消')
  await expect(button(card(app, 1, '取'), '确认取车')).toBeDisabled()
  await expect(button(card(app, 1, '还'), '司机指定')).toBeDisabled()
  expect(app.calls(LIST)).toHaveLength(1)
})

test('a failed page is asked for again, and a slow tab cannot land in the next one', async ({ app }) => {
  await app.openAs('manager', ORDER_LIST)
  await expect(cards(app)).toHaveCount(10)

  await app.fail(LIST, 'abort', { times: 1 })
  await scrollToEnd(app)
  await retryFailedPage(app)
  await expect(cards(app)).toHaveCount(20)
  await scrollToEnd(app)
  await expect(app.screen.getByText('已经没有了啊')).toBeAttached()

  const slow = await app.hold(LIST, { times: 1 })
  await tab(app, '待取车').click()
  await slow.arrived
  await tab(app, '订单池').click()
  await expect(cards(app)).toHaveCount(9)
  expect((await app.lastCall('/app/order/pool')).query.orderQuType).toBe('1')

  const landed = app.page.waitForResponse((response) => response.url().includes('list?orderQuType=1'))
  slow.release()
  await (await landed).finished()
  await expect(app.screen.getByRole('button', { name: /接单/ })).toHaveCount(9)
  await expect(card(app, 1, '取')).toBeHidden()
})

test('the filter narrows the list, can be undone when nothing matches, and ends with the tab', async ({
  app,
}) => {
  await app.openAs('manager', ORDER_LIST)

  await openFilter(app)
  await dialog(app).getByRole('button', { name: '取车门店' }).click()
  await dialog(app).getByRole('option', { name: '成田空港店' }).click()
  await answerDialog(app, '确认')
  await dialog(app).getByRole('button', { name: '未来7天' }).click()
  await answerDialog(app, '确认')
  await expect(cards(app)).toHaveCount(6)
  expect((await app.lastCall(LIST)).query).toMatchObject({
    'getStoreIds[0]': '1',
    getStartTime: dayText(),
    getEndTime: dayText(7),
  })

  await openFilter(app)
  await dialog(app)
    .getByRole('textbox', { name: '订单号' })
    .fill(` ${orderNumber(2)} `)
  await answerDialog(app, '确认')
  await expect(app.screen.getByText('暂无订单数据')).toBeVisible()
  expect((await app.lastCall(LIST)).query.orderId).toBe(orderNumber(2))
  await openFilter(app)
  await answerDialog(app, '重置')
  await expect(cards(app)).toHaveCount(10)

  await openFilter(app)
  await dialog(app).getByRole('button', { name: '车牌号' }).click()
  await dialog(app).getByRole('option', { name: '品川 300 わ 15-17' }).click()
  await answerDialog(app, '确认')
  await expect(cards(app)).toHaveCount(1)
  await tab(app, '待还车').click()
  await expect(cards(app)).toHaveCount(10)
})

test("today's tasks are those of the new day after a pull, and after a night", async ({ app }) => {
  await app.openAs('manager', ORDER_LIST)
  await app.finishLaunch()
  await openFilter(app)
  await answerDialog(app, '确认')
  const dates = async () => (await app.lastCall(LIST)).query.getStartTime
  expect(await dates()).toBe(dayText())

  const now = await app.page.evaluate(() => Date.now())
  await app.page.clock.setSystemTime(now + DAY)
  await pullDown(app)
  await expect.poll(dates).toBe(dayText(1))
  await expect(cards(app).first()).toBeVisible()
  await app.fail(LIST, 'abort', { times: 1 })
  await app.hide()
  await app.page.clock.setSystemTime(now + 2 * DAY)
  await app.show()
  await expect(button(app, '加载失败，点击重试')).toBeAttached()
  await expect(cards(app).first()).toBeVisible()
  await retryFailedPage(app)
  expect(await dates()).toBe(dayText(2))
  await expect(card(app, 12, '取')).toBeVisible()
})

test('the day that was "tomorrow" in the evening is "today" in the morning, and from then on', async ({
  app,
}) => {
  await app.openAs('manager', ORDER_LIST)
  await app.finishLaunch()
  await openFilter(app)
  await dialog(app).getByRole('button', { name: '明天' }).click()
  await answerDialog(app, '确认')
  const evening = await app.page.evaluate(() => Date.now())
  for (const days of [1, 2]) {
    await app.page.clock.setSystemTime(evening + days * DAY)
    const asked = app.calls(LIST).length
    await pullDown(app)
    await expect.poll(() => app.calls(LIST).length).toBeGreaterThan(asked)
    expect((await app.lastCall(LIST)).query.getStartTime).toBe(dayText(days))
    // A pull during a refresh counts for nothing.
    await app.settle()
  }
})

test('a filter that was never confirmed and emptied the list at a pull can still be undone', async ({
  app,
}) => {
  await app.openAs('manager', ORDER_LIST)
  await openFilter(app)
  await dialog(app).getByRole('textbox', { name: '订单号' }).fill('nothing')
  await answerDialog(app, '关闭')
  await pullDown(app)
  await expect(app.screen.getByText('暂无订单数据')).toBeVisible()

  await openFilter(app)
  await answerDialog(app, '重置')
  await expect(cards(app)).toHaveCount(10)
})

test('an order sought by its number is found beyond the dates that the filter sends', async ({ app }) => {
  await app.openAs('manager', ORDER_LIST)
  await openFilter(app)
  await dialog(app).getByRole('textbox', { name: '订单号' }).fill(orderNumber(19))
  await answerDialog(app, '确认')
  await expect(app.screen.getByText(`搜索日期：${dayText()}`)).toBeVisible()
  expect((await app.lastCall(LIST)).query).toMatchObject({ getStartTime: dayText(), getEndTime: dayText() })

  await button(app, '重置日期').click()
  await expect(card(app, 19, '取')).toBeVisible()
  expect((await app.lastCall(LIST)).query.orderId).toBe(orderNumber(19))
})

test('who may only view orders gets three tabs and no buttons', async ({ app, office }) => {
  await office.setRights('driver', { permissions: ['system:order:query'] })
  await app.openAs('driver', ORDER_LIST)

  await expect(cards(app)).toHaveCount(10)
  await expect(app.screen.getByRole('tab')).toHaveText([/我的订单/, /待取车/, /待还车/])
  await expect(cards(app).getByRole('button')).toHaveCount(0)
  await expect(card(app, 1, '取')).not.toContainText('田中 健太')
  await openFilter(app)
  await dialog(app).getByRole('button', { name: '车牌号' }).click()
  await dialog(app).getByRole('option', { name: '品川 300 わ 15-17' }).click()
  await answerDialog(app, '确认')
  await expect(cards(app)).toHaveCount(1)
  expect(app.calls('/app/order/pool')).toEqual([])
})

test('a pull brings the changes of the server, and the first page of the pool only once', async ({
  app,
  office,
}) => {
  await app.openAs('driver', ORDER_LIST)
  await expect(tab(app, '订单池')).toHaveText(/9/)

  const reconnect = await app.fail('GET /app/order/*', 'abort')
  await pullDown(app)
  await expect(button(app, '加载失败，点击重试')).toBeAttached()
  await expect(cards(app)).toHaveCount(10)
  reconnect()

  await office.patch('orders', 1, { status: 2, returnUserId: null })
  await pullDown(app)
  await expect(card(app, 1, '取')).toContainText('待还车')
  await expect(tab(app, '订单池')).toHaveText(/10/)

  await tab(app, '订单池').click()
  await expect(card(app, 1, '还')).toBeAttached()
  await office.remove('orders', 1)
  const asked = app.calls('/app/order/pool').length
  await pullDown(app)
  await expect(cards(app)).toHaveCount(9)
  expect(app.calls('/app/order/pool')).toHaveLength(asked + 1)
})
