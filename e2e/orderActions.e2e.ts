import type { Order } from '../sandbox/orders/order.ts'
import { orderNumber } from '../sandbox/orders/seed.ts'
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { addFreeOrders, card } from './support/orders.ts'
import { ORDER_LIST } from './support/pages.ts'
import { answerDialog, cards, dialog, pullDown, scrollToEnd, tab } from './support/screen.ts'

const tapOnCard = (app: App, id: number, task: '取' | '还', name: string) =>
  card(app, id, task).getByRole('button', { name }).click()

/** Disabled buttons are in brackets. */
const buttonsOf = (app: App, id: number, task: '取' | '还') =>
  card(app, id, task)
    .getByRole('button')
    .evaluateAll((buttons) =>
      buttons.map((button) => {
        const label = button.textContent.trim()
        return button.matches(':disabled') ? `(${label})` : label
      }),
    )

test('a driver takes a task from the pool, changes and confirms its plate, and starts the pick-up', async ({
  app,
  office,
}) => {
  await office.patch('orders', 6, { voucherCode: 'unknown to the app' })
  await app.openAs('driver', ORDER_LIST)
  await tab(app, '订单池').click()

  const grab = await app.hold('POST /app/order/grabOrder')
  await tapOnCard(app, 6, '取', '取车接单')
  await expect(dialog(app)).toContainText('确定【取车接单】')
  await dialog(app).getByRole('button', { name: '确认' }).dblclick()
  await grab.arrived
  grab.release()
  await app.expectToast('接单成功')
  await expect(tab(app, '订单池')).toHaveText(/8/)
  await expect(card(app, 6, '取')).toBeHidden()
  await expect(card(app, 6, '还')).toBeVisible()
  expect(app.calls('/app/order/grabOrder').map(({ body }) => body)).toEqual([
    { grabOrderType: 1, orderId: orderNumber(6) },
  ])

  async function changePlate() {
    await tapOnCard(app, 6, '取', '车牌确认')
    await answerDialog(app, '修改')
    await dialog(app).getByRole('option', { name: '練馬 500 わ 18-00' }).click()
    await answerDialog(app, '确认')
  }
  await tab(app, '待取车').click()
  await app.fail('PUT /app/order/operator', { body: { code: 400, msg: '车辆已被占用' } }, { times: 1 })
  await changePlate()
  await app.expectToast('车辆已被占用')
  await expect(card(app, 6, '取')).toContainText('成田 300 わ 26-49')
  await changePlate()
  await app.expectToast('更换车牌完成')
  await expect(card(app, 6, '取')).toContainText('練馬 500 わ 18-00')
  expect((await app.lastCall('PUT /app/order/operator')).body).toMatchObject({
    carId: 6,
    carNumber: '練馬 500 わ 18-00',
    voucherCode: 'unknown to the app',
  })

  await tapOnCard(app, 6, '取', '车牌确认')
  await answerDialog(app, '现场确认')
  await expect(card(app, 6, '取')).toContainText('待取车')
  expect(await office.rows<Order>('orders')).toContainEqual(
    expect.objectContaining({ id: 6, status: 1, userId: 4, carId: 3 }),
  )

  await tapOnCard(app, 6, '取', '确认取车')
  await expect(app.page).toHaveURL(
    new RegExp(`get_car/save\\?order_id=${orderNumber(6)}&order_index=3&order_type=1$`),
  )
})

test('a grab on the first page of a long pool loses no other task', async ({ app, office }) => {
  await addFreeOrders(office, 4)
  await app.openAs('driver', ORDER_LIST)
  await tab(app, '订单池').click()
  await expect(card(app, 6, '取')).toBeVisible()
  await scrollToEnd(app)
  await expect(cards(app)).toHaveCount(17)

  await tapOnCard(app, 7, '还', '还车接单')
  await answerDialog(app, '确认')
  await expect(tab(app, '订单池')).toHaveText(/16/)
  await expect(cards(app)).toHaveCount(16)
  await expect(card(app, 7, '还')).toBeHidden()
})

test('a driver whose grab lost its answer hears that the task is his, and who comes late loses its card', async ({
  app,
  office,
}) => {
  await app.openAs('driver', ORDER_LIST)
  await tab(app, '订单池').click()
  await app.fail('POST /app/order/grabOrder', 'lose-reply', { times: 1 })
  const reconnect = await app.fail('GET /car/order/by/*', 'abort')
  await tapOnCard(app, 6, '取', '取车接单')
  await answerDialog(app, '确认')
  await app.expectToast(/网络连接异常/)
  reconnect()
  await expect(card(app, 6, '取')).toBeHidden()

  await office.patch('orders', 7, { returnUserId: 5 })
  await tapOnCard(app, 7, '还', '还车接单')
  await answerDialog(app, '确认')
  await app.expectToast('该订单已被其他司机接单')
  await expect(card(app, 7, '还')).toBeHidden()

  await app.fail('POST /app/order/grabOrder', 'lose-reply', { times: 1 })
  await tapOnCard(app, 6, '还', '还车接单')
  await answerDialog(app, '确认')
  await app.expectToast('接单成功')
  await expect(card(app, 6, '还')).toBeHidden()
})

async function appoint(app: App, id: number, name: string) {
  await answerDialog(app, '修改')
  await dialog(app).getByRole('option', { name }).click()
  await expect(app.screen.getByRole('dialog', { name: orderNumber(id) })).toContainText(name)
}

test('a dispatcher appoints drivers, and a cancelled choice is dropped', async ({ app, office }) => {
  async function choose(id: number, task: '取' | '还', name: string) {
    await tapOnCard(app, id, task, '司机指定')
    await appoint(app, id, name)
  }
  await app.openAs('manager', ORDER_LIST)

  await choose(6, '取', '王 小明')
  await answerDialog(app, '取消')
  await tapOnCard(app, 6, '取', '司机指定')
  await expect(dialog(app)).toContainText(/取车司机：\s*未指定/)
  await answerDialog(app, '取消')

  await choose(6, '取', '金 志勲')
  // A thumb that has missed the dialog drops no choice.
  await app.page.mouse.click(20, 20)
  await answerDialog(app, '确认')
  await expect(card(app, 6, '取')).toContainText('金 志勲')
  await expect(tab(app, '订单池')).toHaveText(/8/)
  await choose(7, '还', '王 小明')
  await answerDialog(app, '确认')
  await expect(card(app, 7, '还')).toContainText('王 小明')

  expect((await office.rows<Order>('orders')).slice(5, 7)).toMatchObject([
    { userId: 6, returnUserId: null },
    { userId: 6, returnUserId: 5 },
  ])
})

/** Both read the first page again, and leave the card or the open dialog as it was. */
const readings: Record<string, (app: App, open: () => Promise<void>) => Promise<void>> = {
  'after scrolling on': async (app, open) => {
    await scrollToEnd(app)
    await expect(cards(app)).not.toHaveCount(10)
    await open()
  },
  'while the list is pulled': async (app, open) => {
    const late = await app.hold('GET /app/order/list', { times: 1 })
    await pullDown(app)
    await late.arrived
    await open()
    late.release()
  },
}

for (const [name, read] of Object.entries(readings)) {
  test(`a driver whom a colleague has just appointed is not replaced unseen, ${name}`, async ({
    app,
    office,
  }) => {
    await app.openAs('manager', ORDER_LIST)
    await app.finishLaunch()
    await office.patch('orders', 2, { userId: 9, nickName: '高橋 由美' })
    await read(app, () => tapOnCard(app, 2, '取', '司机指定'))
    await app.settle()
    await appoint(app, 2, '王 小明')
    await answerDialog(app, '确认')
    await app.expectToast('记录已有变化，未提交。请核对最新内容后再操作')
    await expect(card(app, 2, '取')).toContainText('高橋 由美')
  })
}

test('each card offers the buttons of its task and status', async ({ app, office }) => {
  await office.patch('orders', 4, { status: 2 })
  await office.patch('orders', 5, { status: 3 })
  await app.openAs('driver', ORDER_LIST)
  await expect(cards(app)).toHaveCount(10)
  await scrollToEnd(app)
  await expect(cards(app)).toHaveCount(13)

  expect(await buttonsOf(app, 2, '取')).toEqual(['(确认取车)', '车牌确认', '司机指定'])
  expect(await buttonsOf(app, 1, '取')).toEqual(['确认取车', '修改车牌', '司机指定'])
  expect(await buttonsOf(app, 4, '取')).toEqual(['(确认取车)', '(修改车牌)', '(司机指定)'])
  expect(await buttonsOf(app, 18, '取')).toEqual(['(确认取车)', '(修改车牌)', '(司机指定)'])
  expect(await buttonsOf(app, 1, '还')).toEqual(['(确认还车)', '司机指定'])
  expect(await buttonsOf(app, 3, '还')).toEqual(['确认还车', '司机指定'])
  expect(await buttonsOf(app, 5, '还')).toEqual(['(确认还车)', '(司机指定)'])

  await tapOnCard(app, 3, '还', '确认还车')
  await expect(app.page).toHaveURL(
    new RegExp(`return_car/save\\?order_id=${orderNumber(3)}&order_index=2&order_type=2$`),
  )
  await app.page.goBack()

  const tasks = [{ userId: null }, { userId: 5 }, {}, { orderType: 2, status: 2, returnUserId: null }]
  const list = tasks.map((task, id) => ({ id, orderId: orderNumber(id), orderType: 1, status: 1, ...task }))
  await app.fail('GET /app/order/pool', { body: { code: 0, data: { list, total: 4 } } })
  await tab(app, '订单池').click()
  await expect(cards(app)).toHaveCount(4)
  expect(await buttonsOf(app, 0, '取')).toEqual(['取车接单'])
  expect(await buttonsOf(app, 1, '取')).toEqual(['(取车接单)'])
  expect(await buttonsOf(app, 2, '取')).toEqual(['(取车接单)'])
  expect(await buttonsOf(app, 3, '还')).toEqual(['还车接单'])
})
