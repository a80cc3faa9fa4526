import type { FileRecord } from '../sandbox/files/routes.ts'
import { chats } from './support/chat.ts'
import { mediaBubble, openChooser, sampleVideo } from './support/chatMedia.ts'
import { openChat } from './support/chatSteps.ts'
import { addPhotos, field } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { ORDER_LIST } from './support/pages.ts'
import { inspectPicture } from './support/photos.ts'
import { button } from './support/screen.ts'

test('the web build stamps a photo its own way and sends it through the server', async ({
  app,
  office,
  page,
}) => {
  await app.openAs('driver', '/pages/form/parking/save')
  const field = app.screen.locator('[data-anchor=clearPhoto]')
  await app.choosePhotos(field.getByRole('button', { name: '从相册选择' }), { width: 1000, height: 700 })
  await expect(field.getByRole('button', { name: '删除' })).toBeVisible()

  expect(app.calls('/infra/file/*').map(({ path }) => path)).toEqual(['/infra/file/upload'])
  const [file] = await office.rows<FileRecord>('files')
  expect(file?.path).toMatch(/^images\/parking\/.*driver.*\.jpg$/)
  expect(await inspectPicture(page, file?.url ?? '', 352)).toEqual({
    width: 500,
    height: 455,
    holdsWriting: true,
  })
})

test('a photo still arrives once the token has lapsed', async ({ app, office }) => {
  await app.openAs('driver', '/pages/form/parking/save')
  await app.lastCall('GET /system/auth/get-permission-info')
  await app.settle()
  await office.expireTokens()
  const field = app.screen.locator('[data-anchor=clearPhoto]')
  await app.choosePhotos(field.getByRole('button', { name: '从相册选择' }))
  await expect(field.getByRole('button', { name: '删除' })).toBeVisible()
  expect(await office.rows('files')).toHaveLength(1)
})

test('a photo on its way at a reload is sent when its form is opened again', async ({ app }) => {
  const form = '/pages/form/parking/save?car_id=12&car_number=品川'
  await app.openAs('driver', form)
  const upload = await app.hold('POST /infra/file/upload')
  await app.choosePhotos(button(field(app, '清洗拍照'), '从相册选择'))
  await upload.arrived
  await app.kill()
  upload.release()

  await app.open(form)
  await expect(button(field(app, '清洗拍照'), '删除')).toBeVisible()
  await button(app, '首页').click()
  await app.expectRoute(ORDER_LIST)
})

test('a form that was opened before a release still takes its photos, and is seen to be filed', async ({
  app,
  page,
}) => {
  await app.openAs('driver', '/pages/form/parking/save?car_id=12&car_number=品川')
  await app.lastCall('GET /system/auth/get-permission-info')
  await app.settle()
  await page.route('**/assets/*.js', (route) => route.fulfill({ status: 404 }))
  for (const item of ['外清扫', '内清扫', '是否满油']) await button(field(app, item), '符合').click()
  await addPhotos(app, '清洗拍照')
  await addPhotos(app, '停车场收费牌')
  await button(app, '提交').click()
  await expect(app.screen.getByText('填写成功')).toBeVisible()
})

test('a chat takes pictures, videos and documents in the web build too', async ({ app }) => {
  await openChat(app, 'admin', chats.adminAndManager)
  await (await openChooser(app, '相册')).setFiles([await app.jpeg(), sampleVideo])
  await app.expectToast('已发送2个文件')
  const estimate = { name: '見積.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }
  await (await openChooser(app, '文件')).setFiles(estimate)
  await app.expectToast('发送成功')
  await expect(mediaBubble(app, '見積.pdf')).toBeVisible()
})

test('the web build stores the photos of a used car', async ({ app }) => {
  await app.openAs('manager', '/pages/form/used/save?car_id=1')
  const slots = field(app, '车辆图片').getByRole('button')
  await app.choosePhotos(slots.first())
  await expect(slots.getByRole('img', { name: '照片' })).toHaveCount(1)
})
