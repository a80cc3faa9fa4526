import type { Locator } from '@playwright/test'
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import { composerField, messageRows, openChat } from './support/chatSteps.ts'
import { addProduct, editorReady, itemCard, itemInput } from './support/erp.ts'
import { addPhotos, field, input, photosOf } from './support/formSteps.ts'
import { confirmOrder } from './support/handoverSteps.ts'
import { expect, test } from './support/index.ts'
import { ORDER_LIST } from './support/pages.ts'
import { button, buttonWith, dialog } from './support/screen.ts'
import { drawSignature } from './support/signature.ts'

const STORED_BILL = '/pages/erp/purchase/edit?id=1'

test.beforeEach(({ page }) => page.clock.install())

/** Taps the control with a finger, and in the same place again a while after `change` has come of it. */
async function tapTwice(app: App, control: Locator, pause: number, change: () => Promise<unknown>) {
  const { page } = app
  const { clock, touchscreen } = page
  await control.tap({ trial: true })
  const { x = 0, y = 0, width = 0, height = 0 } = (await control.boundingBox()) ?? {}
  const tap = () => touchscreen.tap(x + width / 2, y + height / 2)
  // Time passes only as told, however busy the machine.
  await clock.pauseAt((await page.evaluate(() => Date.now())) + 5000)
  await tap()
  await expect(async () => {
    await clock.runFor(20)
    await change()
  }).toPass({ intervals: [20] })
  await clock.runFor(pause)
  await tap()
  await clock.resume()
  await app.settle()
}

/** Once no sheet covers the page any more. */
const sheetGone = (app: App) => async () => expect(await dialog(app).count()).toBe(0)
const sheetOpen = (app: App) => async () => expect(await dialog(app).count()).toBe(1)

test('a double tap removes one photo, and quick taps in several places remove as many', async ({ app }) => {
  await app.openAs('driver', '/pages/form/parking/save?car_id=1&car_number=1')
  await addPhotos(app, '清洗拍照', 5)
  const photos = photosOf(app, '清洗拍照')
  await photos.first().dblclick()
  await expect(photos).toHaveCount(4)
  for (const index of [3, 1, 0]) await photos.nth(index).click()
  await expect(photos).toHaveCount(1)
})

test('a double tap removes one item, and the next keeps what was typed', async ({ app }) => {
  const products = ['ワイパーブレード', 'オイルフィルター', 'エンジンオイル 0W-20', 'バッテリー']
  await app.openAs('manager', '/pages/erp/purchase/edit')
  await editorReady(app)
  for (const product of products) await addProduct(app, product, '+ 新增采购商品')
  await itemInput(itemCard(app, products[1] ?? ''), '产品数量').fill('10')
  await button(itemCard(app, products[0] ?? ''), '删除').dblclick()
  await expect(itemCard(app, products[0] ?? '')).toHaveCount(0)
  await expect(itemInput(itemCard(app, products[1] ?? ''), '产品数量')).toHaveValue('10')
})

test('a double tap on a field neither shuts nor changes the sheet that it opens', async ({ app }) => {
  await app.openAs('driver', '/pages/form/get_car/save?order_id=MV260841001')
  await confirmOrder(app)
  // What arrives late would move the field away from under the finger.
  await app.settle()
  const opener = app.screen.getByRole('button', { name: '计费开始' })
  await opener.evaluate((element) => element.scrollIntoView({ block: 'end' }))
  const start = await opener.textContent()
  await tapTwice(app, opener, 200, sheetOpen(app))
  await button(dialog(app), '确认').click()
  await expect(opener).toHaveText(start ?? '')
})

test('an impatient tap on the signature board does not file the handover', async ({ app, page }) => {
  await app.openAs('driver', '/pages/form/get_car/update?get_car_id=9&order_id=MV260841011')
  await field(app, '客户签字').getByRole('button').click()
  await drawSignature(page)
  await tapTwice(app, button(dialog(app, '签名板'), '确认'), 200, sheetGone(app))
  await app.expectNoToast()
  expect(app.calls('PUT /form/*')).toEqual([])
})

test('an impatient tap on a date picker does not save the bill, one that has seen the button does', async ({
  app,
}) => {
  for (const [pause, saved] of [
    [200, 0],
    [600, 1],
  ] as const) {
    await app.openAs('manager', STORED_BILL)
    await editorReady(app)
    await buttonWith(app, '采购时间').click()
    await tapTwice(app, button(dialog(app), '确认'), pause, sheetGone(app))
    expect(app.calls('PUT /erp/*')).toHaveLength(saved)
  }
})

test('a double tap on a filter opens no other tab', async ({ app }) => {
  await app.openAs('manager', ORDER_LIST)
  await button(app, '筛选').click()
  await tapTwice(app, button(dialog(app), '确认'), 200, sheetGone(app))
  await app.expectRoute(ORDER_LIST)
})

test('a double tap on a field does not save the form whose buttons the keyboard lifts there', async ({
  app,
  page,
}) => {
  await app.openAs('manager', STORED_BILL)
  await editorReady(app)
  const remark = input(app, '备注').first()
  await remark.evaluate((element) => {
    const { top, height } = element.getBoundingClientRect()
    element.closest('main')?.scrollBy(0, top + height / 2 - 410)
  })
  await tapTwice(app, remark, 200, () => page.setViewportSize({ width: 360, height: 450 }))
  await expect(remark).toBeFocused()
  expect(app.calls('PUT /erp/*')).toEqual([])
})

test('texts that come in one piece are sent as fast as they are tapped', async ({ app, page }) => {
  await openChat(app, 'manager', chats.managerAndDriver)
  await composerField(app).click()
  await page.clock.pauseAt(Date.now() + 5000)
  const texts = ['到了', '👍', '1']
  for (const text of texts) {
    await page.keyboard.insertText(text)
    const { x = 0, y = 0 } = (await button(app, '发送').boundingBox()) ?? {}
    await page.touchscreen.tap(x + 20, y + 20)
    await expect(composerField(app)).toHaveValue('')
  }
  await page.clock.resume()
  for (const text of texts) await expect(messageRows(app, text).last()).toBeVisible()
})

test('a double tap on "发送" leaves the panel shut that the next tap there opens', async ({ app }) => {
  await openChat(app, 'manager', chats.managerAndDriver)
  const sent = async () => expect(await composerField(app).inputValue()).toBe('')
  for (const [pause, isOpen] of [
    [150, false],
    [300, true],
  ] as const) {
    await composerField(app).fill('到了')
    await tapTwice(app, button(app, '发送'), pause, sent)
    await expect(button(app, '更多')).toHaveAttribute('aria-expanded', `${isOpen}`)
  }
})
