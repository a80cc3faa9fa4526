import type { Locator } from '@playwright/test'
import type { App } from './support/app.ts'
import { addProduct, editorReady, itemCard, itemInput } from './support/erp.ts'
import { addPhotos, field, photosOf } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { ORDER_LIST } from './support/pages.ts'
import { button, buttonWith, dialog } from './support/screen.ts'
import { drawSignature } from './support/signature.ts'

test.beforeEach(({ page }) => page.clock.install())

/** Answers the sheet, and taps in the same place again a while after it has gone. */
async function tapTwice(app: App, answer: Locator, pause: number) {
  const { clock, mouse } = app.page
  await answer.hover()
  // Time passes only as told, however busy the machine.
  await clock.pauseAt(Date.now() + 5000)
  await answer.click()
  await expect(async () => {
    await clock.runFor(20)
    expect(await dialog(app).count()).toBe(0)
  }).toPass()
  await clock.runFor(pause)
  await mouse.down()
  await mouse.up()
  await clock.resume()
  await app.settle()
}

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

test('an impatient tap on the signature board does not file the handover', async ({ app, page }) => {
  await app.openAs('driver', '/pages/form/get_car/update?get_car_id=9&order_id=MV260841011')
  await field(app, '客户签字').getByRole('button').click()
  await drawSignature(page)
  await tapTwice(app, button(dialog(app, '签名板'), '确认'), 600)
  await app.expectNoToast()
  expect(app.calls('PUT /form/*')).toEqual([])
})

test('an impatient tap on a date picker does not save the bill', async ({ app }) => {
  await app.openAs('manager', '/pages/erp/purchase/edit?id=1')
  await editorReady(app)
  await buttonWith(app, '采购时间').click()
  await tapTwice(app, button(dialog(app), '确认'), 600)
  await app.expectNoToast()
  expect(app.calls('PUT /erp/*')).toEqual([])
})

test('a double tap on a filter opens no other tab', async ({ app }) => {
  await app.openAs('manager', ORDER_LIST)
  await button(app, '筛选').click()
  await tapTwice(app, button(dialog(app), '确认'), 200)
  await app.expectRoute(ORDER_LIST)
})
