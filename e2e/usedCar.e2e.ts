/*
 * Drives the used-car sheet in the browser. The first test stops one photo short, makes uploads
 * fail, submits too early, then completes the sheet and opens it again to find it blank. The
 * second types into one of two inputs with the same label, and moves between sections both through
 * the menu and by scrolling.
 */
import { answer, choose, field, input, picker } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { button, buttonWith } from './support/screen.ts'

const SHEET = '/pages/form/used/save'
const UPLOAD_TIERS = ['POST /store/*', 'PUT /store/*', 'POST /infra/file/upload']

test('the sheet is saved once all eight photos are there, and keeps nothing', async ({ app }) => {
  test.slow()
  await app.openAs('manager', '/pages/mine/car/detail?id=1')
  await button(app, '二手车').click()
  const slots = field(app, '车辆图片').getByRole('button')
  const photos = slots.getByRole('img', { name: '照片' })

  // Seven of the eight slots are filled, which leaves the early submit something to refuse.
  // Waiting for the count, such as 3 after slot index 2, keeps the uploads one after another.
  for (let taken = 0; taken < 7; taken++) {
    await app.choosePhotos(slots.nth(taken))
    await expect(photos).toHaveCount(taken + 1)
  }
  expect((await app.lastCall('POST /infra/file/post-policy')).body).toMatchObject({
    dir: expect.stringContaining('images/used'),
    fileName: expect.stringMatching(/^manager.*-car-upload.*\.jpeg$/),
  })

  await test.step('a failed upload leaves a slot as it was', async () => {
    // All three addresses fail together, so that no upload can get through by another of them.
    // Each call gives back a function that lifts its fault.
    const mends = await Promise.all(UPLOAD_TIERS.map((tier) => app.fail(tier, 'abort')))
    // The first slot holds a photo and the last is empty, so both replacing and adding are tried.
    // Neither may change the count of seven.
    for (const slot of [slots.first(), slots.last()]) {
      await app.choosePhotos(slot)
      await app.expectToast('上传失败')
      await expect(slot).toHaveAttribute('aria-busy', 'false')
    }
    await expect(photos).toHaveCount(7)
    await expect(slots.last().locator('img')).toHaveAttribute('src', '/static/images/car-tip6.png')
    for (const mend of mends) mend()
  })

  await button(app, '提交').click()
  await app.expectToast('车辆图片上传不完整')
  await app.choosePhotos(slots.last())
  await expect(photos).toHaveCount(8)
  await choose(app, '车辆类型', 'SUV')
  await expect(picker(app, '车辆类型')).toContainText('SUV')
  await button(app, '提交').click()
  await app.expectRoute('/pages/mine/car/detail')
  // Saving leads back to the car's page without a single call to this address.
  expect(app.calls('/car/parameters*')).toEqual([])

  await button(app, '二手车').click()
  await expect(picker(app, '车辆类型')).toContainText('请选择')
})

test('twin controls share a value, and the menu and the content follow each other', async ({ app }) => {
  await app.openAs('manager', `${SHEET}?car_id=1`)
  const current = app.screen.locator('[aria-current=true]')
  await input(app, '发动机型号').first().fill('2ZR-FXE')
  await expect(input(app, '发动机型号').last()).toHaveValue('2ZR-FXE')

  await buttonWith(app, '空调/冰箱').click()
  await expect(app.screen.getByRole('radiogroup', { name: '车载冰箱' })).toBeInViewport()
  await expect(current).toHaveText('空调/冰箱')
  // Scrolling by script leaves the menu untouched, so a change of its current entry can only come
  // from the content's position.
  await app.screen.locator('#section-6').evaluate((section) => section.scrollIntoView())
  await expect(current).toHaveText('主动安全')
  await answer(app, 'ABS防抱死', '无')
})
