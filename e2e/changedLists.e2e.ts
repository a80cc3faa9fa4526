/*
 * Changes or deletes a record, goes back and checks that the list on the page below has followed.
 * The record is changed on a detail page, in the list itself, or directly in the sandbox as if by
 * somebody else. Where an answer has to come after its page was left, the call is held or delayed,
 * the test walks back first, and only then lets the answer through. Counts taken at the start are
 * the measure for the end.
 */
import type { Locator } from '@playwright/test'
import type { Car } from '../sandbox/firm/cars.ts'
import { orderNumber } from '../sandbox/orders/seed.ts'
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import { CHAT, tapTile } from './support/chatSteps.ts'
import { openEditor, pickRow } from './support/erp.ts'
import { choose, pick } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { answerDialog, button, cards, dialog, tab, tap } from './support/screen.ts'

// Each list shows what was just changed, also when the answer comes after the page of the change was left.
// The review centre and the usage archive are walked with their other ways, in records and carArchive.

/** Keeps the call from the server until it is let go. */
async function delay(app: App, path: string) {
  // The promise runs its function at once, so send is already the real resolver when it is
  // returned. The route stays in place afterwards, but once send has been called later requests
  // pass straight on to the other handlers. Paths are compared by their end:
  // '/purchase-order/update' does not catch '/purchase-order/update-status'.
  let send = () => {}
  const sent = new Promise<void>((resolve) => (send = resolve))
  await app.page.route(
    (url) => url.pathname.endsWith(path),
    (route) => sent.then(() => route.fallback()),
  )
  return send
}

test('the car list follows a car to its new status, with its new dates', async ({ app, office }) => {
  const LIST = '/pages/mine/car/status'
  // Read before the page changes anything, so the tab must show one car fewer after the first
  // repair and two fewer after the second.
  const idle = (await office.rows<Car>('cars')).filter(({ status }) => status === 0)
  const [first = '', second = ''] = idle.reverse().map(({ carNumber }) => carNumber)
  await app.openAs('manager', `${LIST}?status=0`)

  async function sendToRepair(plate: string) {
    await cards(app, plate).click()
    await button(app, '更新车辆状态').click()
    await button(app, '待维修').click()
    await button(app, '更新状态').click()
  }

  await sendToRepair(first)
  await app.expectRoute('/pages/mine/car/detail')
  await app.page.goBack()
  await expect(tab(app, `${idle.length - 1} 闲置中`)).toBeVisible()
  await expect(cards(app, first)).toHaveCount(0)

  await tab(app, '全部').click()
  const update = await app.hold('PUT /car/manager/update')
  await sendToRepair(second)
  await update.arrived
  // With the update held, the app has not left the status page by itself, so the test goes back
  // twice by hand. The list must still say 闲置中 until the release.
  for (const below of ['/pages/mine/car/detail', LIST]) {
    await app.page.goBack()
    await app.expectRoute(below)
  }
  await expect(cards(app, second)).toContainText('闲置中')
  update.release()
  // The s flag lets the dot cross line breaks between the status and the time. Zero minutes shows
  // that the date of the new status has arrived too, not just its name.
  await expect(cards(app, second)).toContainText(/待维修.*停留时长：\s*0分钟/s)
  await expect(tab(app, `${idle.length - 2} 闲置中`)).toBeVisible()
})

test("the office's list follows an order to its new status, and drops a deleted one", async ({ app }) => {
  const LIST = '/pages/mine/order/index'
  const orders = app.screen.getByRole('link')
  const order = (id: number) => orders.filter({ hasText: orderNumber(id) })
  await app.openAs('manager', LIST)
  await tab(app, '待取车').click()
  await expect(orders).toHaveCount(4)

  async function changeStatus(id: number, status: string) {
    await order(id).click()
    await button(app, '修改状态').click()
    await choose(app, '订单状态', status)
    await button(app, '确认').click()
  }

  await changeStatus(4, '未确认')
  await expect(dialog(app, '修改状态')).toBeHidden()
  await app.page.goBack()
  await expect(orders).toHaveCount(3)

  await tab(app, '全部').click()
  await changeStatus(20, '已完成')
  await expect(dialog(app, '修改状态')).toBeHidden()
  await app.page.goBack()
  await expect(orders.nth(2)).toContainText(`${orderNumber(20)}已完成`)

  await order(19).click()
  await button(app, '删除').click()
  await answerDialog(app, '确定')
  await app.expectRoute(LIST)
  await expect(order(19)).toHaveCount(0)
  await expect(orders).toHaveCount(9)
})

test('what was deleted elsewhere leaves its list once it is touched', async ({ app, office }) => {
  // The row must already be on screen when its record is removed. If the list were read after the
  // removal, there would be no row left to click.
  async function openInVain(row: Locator) {
    await row.click()
    await expect(app.screen).toContainText('暂无数据')
    await app.page.goBack()
    await expect(row).toHaveCount(0)
  }

  await app.openAs('admin', '/pages/mine/order/index')
  const order = app.screen.getByRole('link').filter({ hasText: orderNumber(19) })
  await expect(order).toBeVisible()
  await office.remove('orders', 19)
  await openInVain(order)

  await app.open('/pages/form/record/index?form_type=7')
  const parking = cards(app, '品川 580 わ 29-32')
  await expect(parking).toBeVisible()
  await office.remove('parking', 7)
  await openInVain(parking)

  await app.open('/pages/message/schedule-list')
  const schedule = cards(app, '車検の予約')
  await expect(schedule).toBeVisible()
  await office.remove('schedules', 1)
  await button(schedule, '删除').click()
  await answerDialog(app, '确定')
  await app.expectToast('日程不存在')
  await expect(schedule).toHaveCount(0)

  await app.open(`${CHAT}?chatId=${chats.adminAndManager}`)
  await tapTile(app, '收藏夹')
  const favorites = dialog(app, '收藏夹').getByRole('article')
  await expect(favorites.first()).toBeVisible()
  // A lost connection says nothing about the record, so the favorite must stay. Only the answer
  // 收藏不存在 further down may take it off the list.
  const mend = await app.fail('*/im/favorites*', 'abort')
  await button(favorites.first(), '删除').click()
  await answerDialog(app, '确定')
  await app.expectToast(/网络连接异常/)
  await app.settle()
  await expect(favorites.first()).toBeVisible()
  mend()
  // Removes the whole table, not just the tapped favorite, as the list is expected to end empty.
  for (const { id } of await office.rows('favorites')) await office.remove('favorites', id)
  await button(favorites.first(), '删除').click()
  await answerDialog(app, '确定')
  await app.expectToast('收藏不存在')
  await expect(favorites).toHaveCount(0)
})

test('an ERP list hears of a creation and an audit that end after their pages were left', async ({ app }) => {
  const LIST = '/pages/erp/purchase/list'
  const PAGE = 'GET /erp/purchase-order/page'
  await app.openAs('manager', LIST)

  async function comeBack() {
    // Counted before going back, because a quick read would otherwise be taken for an old one and
    // the poll would wait in vain. Once comeBack returns, the list has asked again while the
    // change was still kept from the server, so a later update of the list must come from the
    // change itself.
    const read = app.calls(PAGE).length
    await app.page.goBack()
    await app.expectRoute(LIST)
    await expect.poll(() => app.calls(PAGE).length).toBeGreaterThan(read)
  }

  const bills = cards(app)
  await expect(bills.first()).toBeVisible()
  // count() does not wait, so the first bill has to be visible before the starting numbers are
  // taken.
  const count = await bills.count()
  const unaudited = await cards(app, '未审核').count()

  await test.step('the detail hears of an edit', async () => {
    await cards(app, '未审核').first().getByRole('button').click()
    await openEditor(app, '编辑')
    await app.screen.getByPlaceholder('补充采购订单备注').fill('納期を変更')
    const sendEdit = await delay(app, '/erp/purchase-order/update')
    await button(app, '保存修改').click()
    // The result is not used: the line makes sure that the request is out before the page is left.
    await app.lastCall('PUT /erp/purchase-order/update')
    await app.page.goBack()
    await app.expectRoute('/pages/erp/purchase/detail')
    await expect(button(app, '编辑')).toBeVisible()
    sendEdit()
    await expect(app.screen.getByText('納期を変更')).toBeVisible()
    await comeBack()
  })

  const sendAudit = await delay(app, '/erp/purchase-order/update-status')
  await cards(app, '未审核').first().getByRole('button').click()
  await button(app, '审核通过').click()
  await answerDialog(app, '确定')
  await app.lastCall('PUT /erp/purchase-order/update-status')
  await comeBack()
  sendAudit()
  // The edit above left its bill unaudited, so the audit alone lowers the number by one.
  await expect(cards(app, '未审核')).toHaveCount(unaudited - 1)

  await openEditor(app, '新增')
  await pick(app, '供应商', '東和')
  await tap(app, '新增采购商品')
  await pickRow(app, 'ウォッシャー液')
  const sendBill = await delay(app, '/erp/purchase-order/create')
  await button(app, /^创建/).click()
  await app.lastCall('POST /erp/purchase-order/create')
  await comeBack()
  sendBill()
  await expect(bills).toHaveCount(count + 1)
})
