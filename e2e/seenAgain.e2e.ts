import type { Locator } from '@playwright/test'
import type { AccountName } from '../sandbox/core/staff.ts'
import { dayAt } from '../sandbox/core/time.ts'
import { orderNumber } from '../sandbox/orders/seed.ts'
import type { App } from './support/app.ts'
import { answer, decide, input, picker, tick } from './support/formSteps.ts'
import { confirmOrder, confirmPlate } from './support/handoverSteps.ts'
import { expect, test } from './support/index.ts'
import type { TestOffice } from './support/office.ts'
import { addFreeOrders, card } from './support/orders.ts'
import { ORDER_LIST } from './support/pages.ts'
import { answerDialog, button, cards, dialog, pullDown, scrollToEnd, tab } from './support/screen.ts'

const HOUR = 3_600_000
const CHANGED = '记录已有变化，请核对最新内容'

/** The phone is unlocked so much later. */
async function unlock(app: App, later = HOUR) {
  const now = await app.page.evaluate(() => Date.now())
  await app.hide()
  await app.page.clock.setSystemTime(now + later)
  await app.show()
}

interface Screen {
  name: string
  account: AccountName
  route: string
  /** What a colleague changes, and how the screen tells it. */
  row: [collection: string, id: number]
  change: object
  shows: string
  /** The user decides by what he sees here, and is told. */
  says?: string
}

const moved = { getAddress: '羽田空港 第3ターミナル' }
const screens: Screen[] = [
  {
    name: 'the order list',
    account: 'driver',
    route: ORDER_LIST,
    row: ['orders', 4],
    change: moved,
    shows: moved.getAddress,
  },
  {
    name: "an order's detail",
    account: 'driver',
    route: '/pages/order/orderDetail?id=1',
    row: ['orders', 1],
    change: moved,
    shows: moved.getAddress,
  },
  {
    name: "the office's order",
    account: 'manager',
    route: '/pages/mine/order/detail?id=1',
    row: ['orders', 1],
    change: { ...moved, status: 2 },
    shows: moved.getAddress,
    says: CHANGED,
  },
  {
    name: 'a record under review',
    account: 'reviewer',
    route: '/pages/form/reimbursement/detail?id=1',
    row: ['order-reimbursement', 1],
    change: { oilMoney: 99_000 },
    shows: '99000 JPY',
    says: CHANGED,
  },
]

for (const { name, account, route, row, change, shows, says } of screens) {
  test(`${name} tells what has changed while the phone was locked, and nothing else moves`, async ({
    app,
    office,
  }) => {
    await app.openAs(account, route)
    await app.finishLaunch()
    const page = app.screen.getByRole('main')
    await page.evaluate((main) => {
      main.scrollTo(0, 120)
      for (const element of main.querySelectorAll('*')) element.setAttribute('data-seen', '')
    })

    await office.patch(...row, change)
    await unlock(app)
    await expect(page).toContainText(shows)
    if (says) await app.expectToast(says)
    await app.settle()
    await app.expectNoToast()
    expect(await page.evaluate((main) => main.scrollTop)).toBe(120)
    await expect(page.locator('*:not([data-seen])')).toHaveCount(0)
  })
}

const LIST = 'GET /app/order/list'

test('nothing is read again for a moment away, nor changed under a sheet or by a failed read', async ({
  app,
  office,
}) => {
  await app.openAs('manager', ORDER_LIST)
  await app.finishLaunch()
  const isMoved = (is: boolean) => expect(card(app, 1, '取')).toContainText(is ? '羽田空港' : '成田空港店')
  await office.patch('orders', 1, { getAddress: '羽田空港' })

  await unlock(app, 20_000)
  await app.settle()
  expect(app.calls(LIST)).toHaveLength(1)

  const reconnect = await app.fail(LIST, 'abort')
  await unlock(app)
  await app.settle()
  await app.expectNoToast()
  await isMoved(false)
  reconnect()

  await button(app, '筛选').click()
  await expect(dialog(app)).toBeVisible()
  await unlock(app, 1000)
  await app.settle()
  await isMoved(false)
  expect(app.calls(LIST)).toHaveLength(2)
  await answerDialog(app, '关闭')
  await isMoved(true)
  expect(app.calls(LIST)).toHaveLength(3)
})

test('the order list catches up also when its user scrolls on before the reply', async ({ app, office }) => {
  await app.openAs('driver', ORDER_LIST)
  await app.finishLaunch()
  await expect(cards(app)).toHaveCount(10)
  await office.patch('orders', 1, { userId: 999 })
  const late = await app.hold(LIST, { times: 1 })
  await unlock(app)
  await late.arrived
  await scrollToEnd(app)
  await expect(cards(app)).not.toHaveCount(10)
  late.release()
  await expect(card(app, 1, '取')).toHaveCount(0)
})

test('a phone that wakes before its network catches up by itself, also after a pull in vain', async ({
  app,
  office,
}) => {
  await app.openAs('manager', ORDER_LIST)
  await app.finishLaunch()
  await scrollToEnd(app)
  await expect(cards(app)).toHaveCount(20)
  await office.patch('orders', 1, moved)
  const reconnect = await app.fail(LIST, 'abort')
  await unlock(app)
  await app.screen.getByRole('main').evaluate((main) => main.scrollTo(0, 0))
  await pullDown(app)
  await app.settle()
  reconnect()
  await expect(card(app, 1, '取')).toContainText(moved.getAddress)
  await expect(cards(app)).toHaveCount(20)
})

test('so does a list of the day, on the next one', async ({ app }) => {
  await app.openAs('manager', ORDER_LIST)
  await app.finishLaunch()
  await button(app, '筛选').click()
  await answerDialog(app, '确认')
  const days = app.screen.getByRole('heading')
  await expect(days).toHaveCount(1)
  await app.fail(LIST, 'abort', { times: 1 })
  await unlock(app, 24 * HOUR)
  await expect(days).toContainText(dayAt(1).slice(5, 10))
})

test('a pick-up that lay open asks about the car, and names the total, that its order has by now', async ({
  app,
  office,
}) => {
  await app.openAs('driver', `/pages/form/get_car/save?order_id=${orderNumber(1)}`)
  await confirmOrder(app)
  await tick(app, 'チャイルドシート')
  await expect(input(app, '实收金额')).toHaveValue('2200')
  await unlock(app)
  await app.settle()
  await expect(dialog(app)).toHaveCount(0)

  const carNumber = '成田 300 わ 1'
  await office.patch('orders', 1, { endTime: dayAt(5, '18:00'), carId: 2, carNumber, matchGarageId: 2 })
  await unlock(app)
  await expect(dialog(app)).toContainText(carNumber)
  await confirmPlate(app)
  await expect(app.screen.getByText('金额已变化，之前为 2200 JPY')).toBeVisible()
  await answer(app, '是否需要ETC卡', '是')
  await picker(app, 'ETC卡号').click()
  await expect(app.page.getByRole('option', { name: '8020-1100-4500-1002' })).toBeVisible()
})

const hours = [10, 11, 12, 13, 14, 15, 16]

/** A pick-up at each of the hours, today and tomorrow: 110 to 116 and 210 to 216. */
async function fillTwoDays(office: TestOffice) {
  const [first, ...others] = await office.rows('orders')
  for (const { id } of others) await office.remove('orders', id)
  const task = (day: number, hour: number) => {
    const id = 100 * (day + 1) + hour
    const times = { startTime: dayAt(day, `${hour}:00`), endTime: dayAt(8, '10:00') }
    return { ...first, id, orderId: orderNumber(id), returnUserId: 999, ...times }
  }
  await office.insert(
    'orders',
    [0, 1].flatMap((day) => hours.map((hour) => task(day, hour))),
  )
  await office.remove('orders', 1)
}

test('the list stays in its place when an order above has been put off and looked at', async ({
  app,
  office,
}) => {
  await fillTwoDays(office)
  await app.openAs('driver', ORDER_LIST)
  await app.finishLaunch()
  await scrollToEnd(app)
  await expect(cards(app)).toHaveCount(2 * hours.length)
  await office.patch('orders', 111, { startTime: dayAt(1, '15:30') })
  await card(app, 111, '取').getByRole('link').first().click()
  await app.expectRoute('/pages/order/orderDetail')
  await app.settle()
  await app.page.goBack()
  const inView = card(app, 114, '取')
  await inView.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  await unlock(app)
  await expect(cards(app).nth(1)).toHaveAccessibleName(orderNumber(112))
  await app.settle()
  await expect(inView).toBeInViewport()
})

test('the next morning the order list begins at the first task', async ({ app, office }) => {
  await fillTwoDays(office)
  await app.openAs('driver', ORDER_LIST)
  await app.finishLaunch()
  const page = app.screen.getByRole('main')
  await page.evaluate((main) => main.scrollTo(0, 720))
  // One that he had passed is put off behind all that follow, and one in view to the next day.
  for (const hour of hours.slice(1, -1)) await office.remove('orders', 100 + hour)
  await office.patch('orders', 110, { startTime: dayAt(0, '18:00') })
  await office.patch('orders', 116, { startTime: dayAt(1, '15:30') })
  await unlock(app, 16 * HOUR)
  await expect(cards(app)).toHaveCount(hours.length + 2)
  await expect(cards(app).first()).toBeInViewport({ ratio: 1 })
})

test('a long list is read again only as far as its first pages, and keeps its place below them', async ({
  app,
  office,
}) => {
  await addFreeOrders(office, 60)
  await app.openAs('driver', ORDER_LIST)
  await app.finishLaunch()
  await tab(app, '订单池').click()
  for (let count = 10; count < 120; count += 10) {
    await expect(cards(app)).toHaveCount(count)
    await scrollToEnd(app)
  }
  await expect(cards(app)).toHaveCount(120)
  const pool = app.calls('GET /app/order/pool').length
  await unlock(app)
  await app.settle()
  expect(app.calls('GET /app/order/pool')).toHaveLength(pool)

  const scrollTo = (top: number) =>
    app.screen.getByRole('main').evaluate((main, to) => main.scrollTo(0, to), top)
  await scrollTo(300)
  const late = await app.hold('GET /app/order/pool')
  await unlock(app)
  await late.arrived
  await scrollTo(17_000)
  late.release()
  await app.settle()
  expect(await app.screen.getByRole('main').evaluate((main) => main.scrollTop)).toBe(17_000)

  await scrollTo(300)
  await app.fail(LIST, 'abort')
  await unlock(app)
  await expect(cards(app)).toHaveCount(100)
  await app.settle()
  await app.expectNoToast()
  expect(await app.screen.getByRole('main').evaluate((main) => main.scrollTop)).toBe(300)
  expect(app.calls('GET /app/order/pool')).toHaveLength(pool + 20)
})

for (const anchoring of ['auto', 'none']) {
  test(`tasks that come or go do not move the cards in view below them (the browser's anchoring: ${anchoring})`, async ({
    app,
    office,
    page,
  }) => {
    await app.openAs('manager', ORDER_LIST)
    await app.finishLaunch()
    await page.addStyleTag({ content: `main { overflow-anchor: ${anchoring} }` })
    await scrollToEnd(app)
    await expect(cards(app)).toHaveCount(20)
    const inView = card(app, 12, '取')
    await inView.evaluate((element) => element.scrollIntoView({ block: 'center' }))
    await app.settle()
    const before = await inView.boundingBox()
    const first = cards(app).first()

    async function expectHeld(change: Promise<unknown>, card: Locator, order: number) {
      await change
      await unlock(app)
      await expect(card).toHaveAccessibleName(orderNumber(order))
      await app.settle()
      expect(await inView.boundingBox()).toEqual(before)
    }
    await expectHeld(office.remove('orders', 1), first, 2)
    await expectHeld(
      Promise.all([7, 8, 9, 10].map((id) => office.remove('orders', id))),
      cards(app).nth(5),
      12,
    )
    // Its card is higher than most.
    const getAddress = '東京都大田区羽田空港2丁目6番5号 第3ターミナル 2階到着ロビー'
    await addFreeOrders(office, 1)
    const put = (id: number, startTime: string) => office.patch('orders', id, { startTime, getAddress })
    await expectHeld(put(100, dayAt(0, '18:30')), cards(app).nth(4), 100)
    // The first card in view is put off behind this one, or brought forward.
    await expectHeld(put(6, dayAt(2, '10:15')), cards(app).nth(6), 6)
    await expectHeld(put(100, dayAt(0, '08:00')), first, 100)
  })
}

/** As soon as the task has gone, there is a tap where the control stood before. */
const tapWhenGone = (control: Locator, gone: number) =>
  control.evaluate((element, label) => {
    const { x, y } = element.getBoundingClientRect()
    return new Promise<void>((resolve) => {
      const observer = new MutationObserver(() => {
        if (document.querySelector(`article[aria-label="${label}"]`)) return
        observer.disconnect()
        requestAnimationFrame(() => {
          document.elementFromPoint(x + 9, y + 9)?.dispatchEvent(new MouseEvent('click', { bubbles: true }))
          resolve()
        })
      })
      observer.observe(document.body, { childList: true, subtree: true })
    })
  }, orderNumber(gone))

const withdrawn = [
  { name: 'the task at the top', scrolledTo: 0, tapped: 1, gone: [1] },
  { name: 'one with only its buttons in view', scrolledTo: 310, tapped: 2, gone: [2] },
  { name: 'all tasks in view', scrolledTo: 0, tapped: 1, gone: [1, 2, 3, 4] },
]
for (const { name, scrolledTo, tapped, gone } of withdrawn) {
  test(`a tap meant for a task that is withdrawn does not reach the next one (${name})`, async ({
    app,
    office,
  }) => {
    await app.openAs('manager', ORDER_LIST)
    await app.finishLaunch()
    await app.screen.getByRole('main').evaluate((main, top) => main.scrollTo(0, top), scrolledTo)
    const tap = tapWhenGone(button(card(app, tapped, '取'), '司机指定'), tapped)
    await Promise.all(gone.map((id) => office.remove('orders', id)))
    await unlock(app)
    await tap
    await app.settle()
    await expect(dialog(app)).toBeHidden()
    await button(card(app, 5, '还'), '司机指定').click()
    await expect(dialog(app)).toContainText(orderNumber(5))
  })
}

test('a tap on a task that stays in its place counts while one below it is withdrawn', async ({
  app,
  office,
}) => {
  await app.openAs('manager', ORDER_LIST)
  await app.finishLaunch()
  const tap = tapWhenGone(button(card(app, 1, '取'), '司机指定'), 4)
  await office.remove('orders', 4)
  await unlock(app)
  await tap
  await expect(dialog(app)).toContainText(orderNumber(1))
})

test('an order that could be read only later comes with its group chat', async ({ app }) => {
  await app.signIn('driver')
  const reconnect = await app.fail('GET /app/order/*', 'abort')
  await app.open('/pages/order/orderDetail?id=1')
  await app.finishLaunch()
  reconnect()
  await unlock(app)
  await expect(button(app, '加入群聊')).toBeVisible()
})

test('nobody is told of a change that he has no decision on, or on another page', async ({ app, office }) => {
  const change = (status: number) =>
    office.patch('order-reimbursement', 1, { status, oilMoney: 90_000 + status })
  await change(2)
  await app.openAs('manager', '/pages/form/reimbursement/detail?id=1')
  await app.finishLaunch()
  await change(0)
  await unlock(app)
  await expect(app.screen).toContainText('90000 JPY')

  const late = await app.hold('GET /form/order-reimbursement/get', { times: 1 })
  await change(4)
  await unlock(app)
  await late.arrived
  await button(app, '修改').click()
  await app.expectRoute('/pages/form/reimbursement/save')
  late.release()
  await app.settle()
  await app.expectNoToast()
  await app.page.goBack()
  await app.expectToast(CHANGED)
})

test('a reviewer approves only what he has seen, however late the record comes', async ({ app, office }) => {
  const [RECORD, REVIEW] = ['GET /form/order-reimbursement/get', 'POST /form/order-reimbursement/reviewer']
  await office.patch('order-reimbursement', 1, { status: 0 })
  await app.openAs('reviewer', '/pages/form/reimbursement/detail?id=1')
  await app.finishLaunch()
  await office.patch('order-reimbursement', 1, { oilMoney: 99_000 })

  const late = await app.hold(RECORD, { times: 1 })
  await unlock(app)
  await late.arrived
  await button(app, '通过').click()
  late.release()
  await app.settle()
  await expect(app.screen).not.toContainText('99000 JPY')
  await answerDialog(app, '确认')
  await app.expectToast('记录已有变化，未提交。请核对最新内容后再操作')
  await expect(app.screen).toContainText('99000 JPY')
  expect(app.calls(REVIEW)).toHaveLength(0)

  await test.step('and a read from before his decision does not take it back', async () => {
    const earlier = await app.hold(RECORD, { times: 1 })
    await unlock(app)
    await earlier.arrived
    await decide(app, '通过')
    await app.expectToast('操作成功')
    earlier.release()
    await app.settle()
    await expect(app.screen).toContainText('审核已通过，你无需审核')
    expect((await app.lastCall(REVIEW)).body).toMatchObject({ status: 2, oilMoney: 99_000 })
  })
})
