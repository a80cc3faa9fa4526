/*
 * Follows a driver through the pages about himself: profile, avatar, cropper and password. Each
 * test compares up to three places that must agree after a save: the screen, the values the app
 * stores on the phone and the staff row in the office. Calls are held or failed on the way, to
 * check that unsaved input, the old avatar and the session are left as they should be.
 */
import type { Locator } from '@playwright/test'
import type { Staff } from '../sandbox/core/staff.ts'
import { expect, test } from './support/index.ts'
import { submitLogin } from './support/login.ts'
import type { TestOffice } from './support/office.ts'
import { LOGIN, MINE, ORDER_LIST } from './support/pages.ts'
import { inspectPicture } from './support/photos.ts'
import { answerDialog, buttonWith, tap } from './support/screen.ts'

const SETTINGS = '/pages/mine/setting/index'
const AVATAR_UPLOAD = 'POST /system/user/profile/avatar'

/**
 * Reads the rows anew on each call, so it shows the state after the latest save.
 */
const storedDriver = async (office: TestOffice) =>
  (await office.rows<Staff>('staff')).find(({ id }) => id === 4)

test('the profile is checked, saved whole and shown on the hub', async ({ app, office }) => {
  await app.openAs('driver', MINE)
  await tap(app, '编辑资料')
  await expect(app.screen.getByLabel('邮箱')).toHaveValue('driver@mivoland.example')
  // Submitting the untouched profile must pass, and accounts for the first of the two update calls
  // expected below.
  await tap(app, '提交')
  await app.expectToast('修改成功')

  await app.screen.getByLabel('用户昵称').fill('田中 ケン')
  // An eleven-digit number starting with 090 is refused before any call is made; the one starting
  // with 139 is accepted.
  await app.screen.getByLabel('手机号码').fill('09012345678')
  await tap(app, '提交')
  await expect(app.screen.getByText('请输入正确的手机号码')).toBeVisible()

  await app.screen.getByLabel('手机号码').fill('13912345678')
  const held = await app.hold('PUT /system/user/profile/update')
  // Two quick taps must send one request. The force option skips Playwright's checks, so the
  // second click does not wait for the button to be ready.
  await buttonWith(app, '提交').dblclick({ force: true })
  await held.arrived
  // Typed while the save is on its way. The phone and the office must get the name that was sent,
  // and the field must keep the newer one.
  await app.screen.getByLabel('用户昵称').fill('田中 健太')
  held.release()
  await expect.poll(() => app.stored('ustore_nick')).toBe('田中 ケン')
  await expect(app.screen.getByLabel('用户昵称')).toHaveValue('田中 健太')
  expect(app.calls('PUT /system/user/profile/update')).toMatchObject([
    { body: { nickName: '田中 健太' } },
    { body: { id: 4, post: 'ドライバー', nickName: '田中 ケン' } },
  ])
  expect(await storedDriver(office)).toMatchObject({
    nickname: '田中 ケン',
    phonenumber: '13912345678',
    avatar: '',
  })
  await app.page.goBack()
  await expect(app.screen.getByRole('heading', { level: 1 })).toHaveText('田中 ケン')

  // The call itself is answered, with the refusal in its body. The form must not appear then, as
  // submitting it could overwrite the profile with blanks.
  const restore = await app.fail('GET /system/user/profile/get', { body: { code: 403 } })
  await tap(app, '编辑资料')
  await expect(app.screen.getByText('加载失败')).toBeVisible()
  await expect(buttonWith(app, '提交')).toHaveCount(0)
  restore()
  await tap(app, '重试')
  await expect(app.screen.getByLabel('手机号码')).toHaveValue('13912345678')
})

test('an avatar is uploaded at once, and stays when the next upload brings no address', async ({
  app,
  office,
  page,
}) => {
  async function upload() {
    await tap(app, '点击更换头像')
    await app.choosePhotos(buttonWith(app, '从相册选择'), { width: 1200, height: 400 })
  }
  await app.openAs('driver', '/pages/mine/info/edit')
  // Waits for the profile to load, so that its arrival cannot replace the name typed next.
  await expect(app.screen.getByLabel('手机号码')).not.toHaveValue('')
  await app.screen.getByLabel('用户昵称').fill('未保存')
  // Stays broken for the rest of the test: the upload must succeed without this read.
  await app.fail('GET /system/auth/get-permission-info', 'abort')
  await upload()
  await app.expectToast('头像上传成功')
  const avatar = String((await storedDriver(office))?.avatar)
  // The picture is scaled by 0.9, from 1200 × 400 to 1080 × 360, and keeps its proportions.
  expect(await inspectPicture(page, avatar)).toMatchObject({ width: 1080, height: 360 })
  // The upload must not save the name that was only typed.
  expect(await app.stored('ustore_nick')).toBe('田中 健太')

  // The upload is reported as successful but brings no address, so the previous avatar must stay
  // on the screen and on the phone.
  await app.fail(AVATAR_UPLOAD, { body: { code: 0, data: null } })
  await upload()
  await app.expectToast('头像上传失败，请重试')
  await expect(buttonWith(app, '点击更换头像').locator('img')).toBeVisible()
  expect(await app.stored('ustore_avatar')).toBe(avatar)
})

/**
 * Presses at a point counted from the target's top left corner and moves by the given distance. A
 * target without a box is taken to lie at 0, 0.
 */
async function drag(target: Locator, from: { x: number; y: number }, by: { x: number; y: number }) {
  const { mouse } = target.page()
  // Waits for the sheet above it to go.
  await target.hover()
  const { x = 0, y = 0 } = (await target.boundingBox()) ?? {}
  await mouse.move(x + from.x, y + from.y)
  await mouse.down()
  await mouse.move(x + from.x + by.x, y + from.y + by.y, { steps: 3 })
  await mouse.up()
}

test('the cropper uploads what its frame holds, and starts from that avatar next time', async ({
  app,
  office,
  page,
}) => {
  const frame = app.screen.locator('[data-crop-frame]')
  await app.openAs('driver', '/pages/mine/avatar/index')
  await tap(app, '选择头像')
  await app.choosePhotos(() => answerDialog(app, '从相册选择'))
  // Pulling the lower right corner from 260, 260 by -60, -110 leaves a frame of 200 × 150.
  await drag(frame, { x: 260, y: 260 }, { x: -60, y: -110 })
  // The point 100, 75 is the middle of that frame, so this drag moves it to the left edge without
  // changing its size.
  await drag(frame, { x: 100, y: 75 }, { x: -90, y: 0 })
  expect(await frame.boundingBox()).toMatchObject({ x: 0, width: 200, height: 150 })

  await tap(app, '提交')
  await app.expectRoute(MINE)
  const avatar = String((await storedDriver(office))?.avatar)
  expect(await inspectPicture(page, avatar)).toMatchObject({ width: 200, height: 150 })
  expect(await app.stored('ustore_avatar')).toBe(avatar)

  await app.open('/pages/mine/avatar/index')
  // No picture is chosen this time; the frame is there because the avatar saved before is loaded.
  await expect(frame).toBeVisible()
})

test('the password is changed, and after logging out only the new one signs in', async ({ app, office }) => {
  const { username, password } = office.credentials('driver')
  await app.openAs('driver', MINE)
  await tap(app, '设置')
  await tap(app, '修改密码')
  await app.screen.getByLabel('旧密码').fill('wrong')
  await app.screen.getByLabel('新密码').fill('fuji-3776')
  await app.screen.getByLabel('确认密码').fill('fuji-3776')
  await tap(app, '提交')
  await app.expectToast('旧密码不正确')
  // Only the old password is typed again, so the two new entries must have survived the refusal.
  await app.screen.getByLabel('旧密码').fill(password)
  await tap(app, '提交')
  await app.expectRoute(SETTINGS)
  await tap(app, '返回')

  // The first logout does not reach the server. The user must stay on the page and be able to try
  // again.
  await app.fail('POST /system/auth/logout', 'abort', { times: 1 })
  await tap(app, '退出登录')
  await answerDialog(app, '确定')
  await app.expectToast(/网络连接异常/)
  await tap(app, '退出登录')
  await answerDialog(app, '确定')
  await app.expectRoute(LOGIN)
  expect(await app.stored('App-Token')).toBeUndefined()

  await submitLogin(app, { username, password })
  await app.expectToast(/账号密码不正确/)
  await submitLogin(app, { username, password: 'fuji-3776' })
  await app.expectRoute(ORDER_LIST)
})
