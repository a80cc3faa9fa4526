/*
 * Checks the older pick-up page, which turns the filled-in contract into a PDF on the phone and
 * sends no form record. Every test starts from a loaded order; from there they fill in the
 * contract, disturb its photo uploads, take the order away or compare two PDFs. Network faults are
 * set up before the action they should hit, and lifted by calling what the set-up returned.
 */
import { addPhotos, answer, field, input, photosOf, signAsCustomer, tick } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { downloadPdf } from './support/pdf.ts'
import { button } from './support/screen.ts'

test.beforeEach(async ({ app }) => {
  await app.openAs('driver', '/pages/order/pickCar?id=4')
  // Waits until the order is loaded, as a submission before that is refused.
  await expect(input(app, '订单号')).toHaveValue('MV260841004')
})

test('the filled-in contract becomes a PDF, and no record is sent', async ({ app, page, context }) => {
  await expect(app.screen.getByText('客户预选设备')).toBeVisible()
  await expect(app.screen.getByRole('checkbox', { checked: true })).toHaveCount(0)
  await addPhotos(app, '证件上传', 2)
  await addPhotos(app, '车辆照片', 4)
  await answer(app, '车辆现况', '轻微划痕')
  await answer(app, '是否满油', '否')
  await answer(app, '收款方式', '信用卡')
  await input(app, 'ETC卡号').fill('012')
  await tick(app, '儿童座椅')
  await input(app, '附加项目总金额').fill('3300')
  await input(app, '备注').fill('左后门有划痕\n2\n3\n4\n最后一行')
  await signAsCustomer(app)
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 35.6812, longitude: 139.7671 })
  await app.screen.getByRole('button', { name: '取车位置' }).click()
  await expect(app.screen.getByText('35.681200, 139.767100')).toBeVisible()

  const pdf = await downloadPdf(button(app, '提交'))
  await app.expectToast('PDF生成成功')
  expect(pdf.name).toMatch(/^MV260841004_[\d -]+\.pdf$/)
  // The heights of the pieces on all pages must add up to the height of the contract on screen, so
  // nothing is lost or repeated at a page break. Pieces of 800 and 300 would need a contract of
  // 1100.
  const drawnHeight = pdf.pages.flat().reduce((sum, { height }) => sum + height, 0)
  expect(drawnHeight).toBe(await page.locator('#pdf').evaluate(({ clientHeight }) => clientHeight))
  expect(app.calls('POST /form/*')).toEqual([])
})

test('a contract waits for its photos, and a failed one is sent again', async ({ app, page }) => {
  const documents = field(app, '证件上传')
  const repair = await app.fail('POST /infra/file/*', 'abort')
  await app.choosePhotos(button(documents, '从相册选择'))
  await button(documents, '重试').waitFor()
  await app.expectToast('图片上传失败')
  await button(app, '提交').click()
  await app.expectToast('有照片上传失败，请重试或移除')

  repair()
  // Set up after the repair and before the retry, so the same photo is now under way instead of
  // failed, which calls for a different message.
  const upload = await app.hold('POST /infra/file/create')
  await button(documents, '重试').click()
  await upload.arrived
  await button(app, '提交').click()
  await app.expectToast('照片还在上传，请稍后提交')
  upload.release()
  await expect(photosOf(app, '证件上传')).toHaveCount(1)
  await addPhotos(app, '证件上传', 2)
  // A tap on a photo must not remove it.
  await photosOf(app, '证件上传').nth(1).click()
  await expect(photosOf(app, '证件上传')).toHaveCount(2)
  await button(documents, '照片 2').click()
  await expect(page.getByRole('dialog').getByRole('img')).toHaveCount(2)
})

test('without its order there is no contract', async ({ app }) => {
  // Set before the page is opened again, since the order from beforeEach had already loaded.
  const repair = await app.fail('GET /app/order/*', { status: 503 })
  await app.open('/pages/order/pickCar?id=4')
  await expect(button(app, '重试')).toBeVisible()
  await button(app, '提交').click()
  await app.expectToast('订单还未加载，无法生成PDF')
  repair()
  await button(app, '重试').click()
  await expect(input(app, '订单号')).toHaveValue(/^MV/)
  await downloadPdf(button(app, '提交'))
})

test('an empty contract gives a PDF too, and a remark shows in it', async ({ app }) => {
  const empty = await downloadPdf(button(app, '提交'))
  await input(app, '备注').fill('左后门有划痕，客户已确认。'.repeat(3))
  // Nothing but the remark has changed between the two downloads, so the difference in size comes
  // from it.
  const remarked = await downloadPdf(button(app, '提交'))
  // Pages are pictures: all that can be told is that there is more ink on them.
  expect(remarked.size - empty.size).toBeGreaterThan(5000)
})
