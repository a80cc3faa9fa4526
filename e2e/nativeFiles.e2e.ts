/*
 * Follows photos, videos and cached files through whole journeys, and checks both what the office
 * stored and what is left on the phone's disk. A test writes a file to the disk, announces it with
 * `phone.camera.willGive`, and then taps as a user would; the next successful camera or album call
 * uses that choice up. Disk and preferences live in the test's process, so they outlast `closeApp`
 * and page loads. Uploads and clean-up go on after a tap, which is why their results are polled.
 */
import type { FileRecord } from '../sandbox/files/routes.ts'
import type { Message } from '../sandbox/im/records.ts'
import { expect, test } from './native/index.ts'
import { folders } from './native/plugins/files.ts'
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import { mediaBubble, sampleVideo } from './support/chatMedia.ts'
import { CHAT, chooseFromMenu } from './support/chatSteps.ts'
import { input, pick } from './support/formSteps.ts'
import { inspectPicture } from './support/photos.ts'
import { answerDialog, button, dialog, tap } from './support/screen.ts'

const ALBUM = '/storage/emulated/0/DCIM'

/** As heavy as a camera's: what follows the end of a JPEG is not drawn. */
const heavyPhoto = async (app: App) => Buffer.concat([(await app.jpeg()).buffer, Buffer.alloc(4_000_000)])

test('photos from the camera and the album arrive stamped, and leave no file behind', async ({
  app,
  office,
  page,
  phone,
}) => {
  const photo = async (path: string, width: number) =>
    phone.disk.write(path, (await app.jpeg({ width, height: 600 })).buffer)
  await phone.signIn('driver')
  await app.open('/pages/form/parking/save?car_id=1&car_number=1')
  const field = app.screen.locator('[data-anchor=clearPhoto]')

  // Nothing has been announced yet, so this camera call is rejected as cancelled by the user.
  await tap(field, '拍照')
  await expect.poll(() => phone.bridge.calls('Camera.takePhoto')).toHaveLength(1)
  // Until the first camera has closed, the tap would count as the second half of a double one.
  await expect.poll(() => phone.preferences.has('camera_open')).toBe(false)
  phone.camera.willGive(await photo(`${folders.CACHE}/.Pic.jpg`, 800))
  await tap(field, '拍照')
  await expect(button(field, '删除')).toHaveCount(1)
  const ownJpeg = await photo(`${ALBUM}/my own.jpg`, 820)
  // No web view on Android can draw this one.
  const { buffer } = await app.jpeg({ width: 840, height: 600 })
  // The bytes in front make it no JPEG to a browser. The plug-in's older calls cut out the JPEG
  // that follows, which is how the width of 840 can still arrive.
  const ownHeic = phone.disk.write(
    `${ALBUM}/own.heic`,
    Buffer.concat([Buffer.from('\0\0\0 ftypheic'), buffer]),
  )
  phone.camera.willGive(ownJpeg, ownHeic)
  await tap(field, '从相册选择')
  await expect(button(field, '删除')).toHaveCount(3)
  // Backing out of the camera, at first, was no failure.
  await app.expectNoToast()

  await expect.poll(() => office.rows('files')).toHaveLength(3)
  const stored = await office.rows<FileRecord>('files')
  const pictures = await Promise.all(stored.map(({ url }) => inspectPicture(page, url, 600)))
  // The differing widths tell the pictures apart: 800 is the camera's, 820 the album's JPEG and
  // 840 the HEIC. They also show that the order was kept.
  expect(pictures).toMatchObject([800, 820, 840].map((width) => ({ width, holdsWriting: true })))

  // From the last to the first, so that a deletion does not shift the buttons still to be clicked.
  for (const index of [2, 1, 0]) await button(field, '删除').nth(index).click()
  // Looks at the whole disk: the user's two album files must stay, while the camera's file and all
  // working copies are gone.
  await expect.poll(() => phone.disk.list()).toEqual([ownJpeg, ownHeic])
})

test('pictures that the album hands over as one file are refused, and can be chosen singly', async ({
  app,
  phone,
}) => {
  await phone.signIn('driver')
  await app.open('/pages/form/parking/save?car_id=1&car_number=1')
  const field = app.screen.locator('[data-anchor=clearPhoto]')
  const { buffer } = await app.jpeg()
  // The plug-in's copy is named like the picture, whatever folder that is from.
  const pictures = ['Camera', 'Download'].map((folder) =>
    phone.disk.write(`${ALBUM}/${folder}/1.jpg`, buffer),
  )
  // `pickImages` writes both to `1.jpg` in the cache, so the second copy replaces the first and
  // two results name one file.
  phone.camera.willGive(...pictures)
  await tap(field, '从相册选择')
  await app.expectToast('此相册无法一次提供多个文件，请逐个选择')
  await expect.poll(() => phone.disk.list(folders.CACHE)).toEqual([])
  await expect(button(field, '删除')).toHaveCount(0)

  phone.camera.willGive(...pictures.slice(1))
  await tap(field, '从相册选择')
  await expect(button(field, '删除')).toHaveCount(1)
})

test('a photo that Android closes the app behind goes into its draft, or goes', async ({
  app,
  office,
  page,
  phone,
}) => {
  const form = '/pages/form/parking/save?car_id=1&car_number=1'
  const field = app.screen.locator('[data-anchor=clearPhoto]')
  const camera = field.getByRole('button', { name: '拍照' })
  const takePhotoUnseen = async () => {
    // The camera call now never settles, as if the app ended while the camera was in front.
    phone.camera.willStayOpen()
    await camera.dblclick()
    // The note that a camera is open must be stored before the page goes, or the next launch would
    // have nothing to go by.
    await expect.poll(() => phone.preferences.has('camera_open')).toBe(true)
    await phone.closeApp()
    // Written after the app has gone, so it can be found only by a later launch.
    phone.disk.write(`${folders.CACHE}/.Pic.jpg`, (await app.jpeg({ width: 800, height: 600 })).buffer)
  }
  // Lies in the cache before any camera opens, and must not be taken for the photo or be cleared
  // away with it.
  const older = phone.disk.write(`${folders.CACHE}/older.jpg`, (await app.jpeg()).buffer)
  // Avatars on their way into the image cache lie there as well.
  const photos = () => phone.disk.list(folders.CACHE).filter((path) => path.endsWith('.jpg'))

  await phone.signIn('driver')
  await app.open(form)
  await takePhotoUnseen()
  // The second tap opened no second camera.
  expect(phone.bridge.calls('Camera.takePhoto')).toHaveLength(1)
  await app.open('/pages/mine/index')
  // The camera's file is gone from its place, and a file with `_tmp` in its name has come instead.
  await expect.poll(photos).toEqual([older, expect.stringContaining('_tmp')])

  // Another car's form must not receive the photo. Its absence is checked after the launch has
  // finished, since an empty list at the start would prove nothing.
  await app.open('/pages/form/parking/save?car_id=2&car_number=2')
  await expect(camera).toBeVisible()
  await app.finishLaunch()
  await expect(field.getByRole('listitem')).toHaveCount(0)
  await app.open('/pages/form/parking/save')
  await input(app, '备注').fill('typed before the car was chosen')
  // Choosing the car brings in the draft's photo, though the form was opened without a car and
  // already has typed text.
  await pick(app, '车辆选择', '12-34')
  await expect(button(field, '删除')).toHaveCount(1)
  const [{ url = '' } = {}] = await office.rows<FileRecord>('files')
  expect(await inspectPicture(page, url, 600)).toMatchObject({ width: 800, holdsWriting: true })

  // A stored record has no draft.
  await app.open('/pages/form/parking/save?parking_id=4')
  await takePhotoUnseen()
  await app.open('/pages/mine/index')
  // With no draft to go into, the photo is deleted, and the older file stays.
  await expect.poll(photos).toEqual([older])
})

test('a user who has denied the camera or the album to the app is told to allow it', async ({
  app,
  phone,
}) => {
  // Denied for the rest of the test: neither plug-in has a way to allow it again.
  phone.camera.willBeDenied()
  phone.album.willBeDenied()
  await phone.signIn('driver')
  await app.open('/pages/form/parking/save?car_id=1&car_number=1')
  await tap(app.screen.locator('[data-anchor=clearPhoto]'), '拍照')
  await app.expectToast('请开启相机权限')

  await app.open(`${CHAT}?chatId=${chats.managerAndDriver}`)
  await button(app, '更多').click()
  await button(app, '拍摄').click()
  await answerDialog(app, '拍照')
  await app.expectToast('请开启相机权限')
  await chooseFromMenu(app, mediaBubble(app, /^图片$/), '保存')
  await app.expectToast('请开启相册权限')
  // The picture's viewer has a save button of its own, which must give the same advice as the
  // menu.
  await mediaBubble(app, /^图片$/).click()
  await app.page.getByRole('button', { name: '保存图片' }).click()
  await app.expectToast('请开启相册权限')
  await app.expectNoToast()
})

test('a full phone says so, and keeps the photo that it could not copy', async ({ app, phone }) => {
  await phone.signIn('driver')
  await app.open('/pages/form/parking/save?car_id=1&car_number=1')
  const field = app.screen.locator('[data-anchor=clearPhoto]')
  const photo = phone.disk.write(`${folders.CACHE}/.Pic.jpg`, (await app.jpeg()).buffer)
  phone.camera.willGive(photo)
  // Set after the photo was written, as that write needs room too.
  phone.disk.room = 0
  await tap(field, '拍照')
  await app.expectToast('手机存储空间不足')
  expect(phone.disk.list()).toContain(photo)

  // There is room for the copy, and none for the stamped photo.
  phone.camera.willGive(photo)
  // Giving the photo writes nothing to the disk by itself, so the single free place is left to the
  // app's copy.
  phone.disk.room = 1
  await tap(field, '拍照')
  await expect(field.getByRole('listitem')).toHaveText(/手机存储空间不足\s*重试/)
  phone.disk.room = Infinity
  // The camera's choice is used up by now, so the retry has to work from the copy that was kept.
  await button(field, '重试').click()
  await expect(button(field, '删除')).toHaveCount(1)
})

test('stamped photos that the app was ended over go with the next launch', async ({ app, phone }) => {
  const stamped = () => phone.disk.list(`${folders.DATA}/_doc/watermark_cache`)
  await phone.signIn('driver')
  await app.open('/pages/form/parking/save?car_id=1&car_number=1')
  const field = app.screen.locator('[data-anchor=clearPhoto]')
  phone.camera.willGive(phone.disk.write(`${folders.CACHE}/.Pic.jpg`, (await app.jpeg()).buffer))
  await tap(field, '拍照')
  await expect(button(field, '删除')).toHaveCount(1)
  // The stamped file is still there while the form is open, which makes its later absence the work
  // of the new launch.
  expect(stamped()).toHaveLength(1)
  await phone.closeApp()
  await app.open('/pages/mine/index')
  await expect.poll(stamped).toEqual([])
})

test('a picture that is asked for compressed does not go up whole', async ({ app, office, phone }) => {
  await office.patch('order-accident', 1, { jianJiShuPhoto: `${office.origin}/store/first.jpg` })
  await phone.signIn('admin')
  await app.open('/pages/form/accident/detail?id=1')
  await button(app, '修改见积书').click()
  const usersOwn = phone.disk.write(`${ALBUM}/estimate.jpg`, await heavyPhoto(app))
  phone.camera.willGive(usersOwn)
  await button(app, '从相册/文件').click()
  await tap(dialog(app), '相册')

  await expect.poll(() => office.rows('files')).toHaveLength(1)
  const [{ url = '' } = {}] = await office.rows<FileRecord>('files')
  // The chosen file has over 4,000,000 bytes, so a size below 100,000 shows that it did not go up
  // as it was.
  expect((await (await fetch(url)).blob()).size).toBeLessThan(100_000)
  await expect.poll(() => phone.disk.list(folders.CACHE)).toEqual([])
  // The smaller picture must not have replaced the user's own file.
  expect(phone.disk.read(usersOwn).length).toBeGreaterThan(4_000_000)
})

test("the caches outlast their user's next sign-in but not another user's", async ({ app, phone }) => {
  const kept = () => phone.disk.list(folders.DATA)
  // Signs out and in again, also for the same account, so that both cases take the same path.
  async function changeUser(account: 'driver' | 'clerk') {
    await app.open('/pages/mine/index')
    await tap(app, '退出登录')
    await answerDialog(app, '确定')
    await app.expectRoute('/pages/login')
    await phone.signIn(account)
  }

  await phone.signIn('driver')
  await app.open('/pages/form/return_car/detail?id=1')
  await button(app, '操作').click()
  await app.page.getByRole('button', { name: '下载电子发票' }).click()
  // Waits until the invoice is opened, and then for the image index, so that both caches are
  // filled before they are listed.
  await expect.poll(() => phone.bridge.calls('FileOpener.open')).toHaveLength(1)
  await expect.poll(() => phone.preferences.has('app_image_cache_v1')).toBe(true)
  const index: Record<string, { localPath: string }> = JSON.parse(
    phone.preferences.get('app_image_cache_v1') ?? '',
  )
  // The index holds paths relative to the data folder, while the disk lists absolute ones.
  const cached = [
    ...Object.values(index).map(({ localPath }) => `${folders.DATA}/${localPath}`),
    ...phone.disk.list(`${folders.DATA}/_doc/im_files`),
  ]

  await changeUser('driver')
  await app.open('/pages/mine/cache/index')
  expect(kept()).toEqual(expect.arrayContaining(cached))

  await changeUser('clerk')
  // Compares with the former user's files alone, as the new user's sign-in may already have cached
  // others.
  await expect.poll(() => kept().filter((path) => cached.includes(path))).toEqual([])
})

test('a chat sends a recorded video and an album picture, which can be saved to the album', async ({
  app,
  office,
  phone,
}) => {
  // Sorted by id, so the order of the stored rows does not matter; without messages it gives
  // undefined.
  const newest = async () => (await office.rows<Message>('messages')).sort((a, b) => a.id - b.id).at(-1)
  await phone.signIn('admin')
  await app.open(`${CHAT}?chatId=${chats.adminAndManager}`)

  phone.camera.willGive({
    uri: phone.disk.write(`${folders.CACHE}/VID_1.webm`, sampleVideo.buffer),
    thumbnail: (await app.jpeg({ width: 320, height: 240 })).buffer.toString('base64'),
    metadata: { duration: 3, resolution: '320x240' },
  })
  await button(app, '更多').click()
  await button(app, '拍摄').click()
  await tap(dialog(app), '录像')
  await expect.poll(newest).toMatchObject({ content: expect.stringContaining('/videos/im/') })
  // `extraData` is stored as JSON text. The size there is a pair of numbers, where the camera gave
  // `320x240`.
  expect(JSON.parse((await newest())?.extraData ?? '')).toMatchObject({
    duration: 3,
    width: 320,
    height: 240,
    size: sampleVideo.buffer.length,
    posterUrl: expect.stringContaining('/images/im/'),
  })

  phone.camera.willGive(phone.disk.write(`${ALBUM}/car.jpg`, await heavyPhoto(app)))
  await button(app, '更多').click()
  await button(app, '相册').click()
  await expect.poll(newest).toMatchObject({ content: expect.stringContaining('/images/im/') })
  // Covers both sendings: the recording lay in the cache itself, and the album picture may have
  // left copies there.
  await expect.poll(() => phone.disk.list(folders.CACHE)).toEqual([])

  await mediaBubble(app, /^图片$/).click()
  await button(app.page.locator('[data-image-viewer]'), '保存图片').click()
  await expect.poll(phone.album.saved).toEqual([expect.stringMatching(/\/Mivoland\/.*\.jpg$/)])
  const sent = Buffer.from(await (await fetch((await newest())?.content ?? '')).arrayBuffer())
  expect(sent.length).toBeLessThan(100_000)
  // What is saved is the picture as it was sent, not the heavy original that lies in the other
  // album folder.
  expect(phone.disk.read(phone.album.saved()[0] ?? '').equals(sent)).toBe(true)
})
