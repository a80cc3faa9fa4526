import AxeBuilder from '@axe-core/playwright'
import type { Locator } from '@playwright/test'
import type { Staff } from '../sandbox/core/staff.ts'
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { submitLogin } from './support/login.ts'
import type { TestOffice } from './support/office.ts'
import { inspectPicture } from './support/photos.ts'

const LOGIN = '/pages/login'
const MINE = '/pages/mine/index'
const SETTINGS = '/pages/mine/setting/index'
const AVATAR_UPLOAD = 'POST /system/user/profile/avatar'

const button = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name })
const press = (app: App, name: string | RegExp) => button(app, name).click()
const answer = (app: App, name: string) =>
  app.page.getByRole('dialog').getByRole('button', { name, exact: true }).click()
const storedDriver = async (office: TestOffice) =>
  (await office.rows<Staff>('staff')).find(({ id }) => id === 4)

async function openAs(app: App, account: Parameters<App['signIn']>[0], route: string) {
  await app.signIn(account)
  await app.open(route)
}

const FORMS =
  '取车登记 还车登记 日常报销 个人报销 车辆巡检 事故登记 车辆停放 罚单登记 个人提成 车辆修理 换车登记 退款单据 事故修车'
const TOOLS = '订单管理 ERP系统 动态数据 填写记录 表单统计 日常报销 审核中心 车辆统计 客户分析 支付记录'

for (const [account, entries] of [
  ['admin', `完成订单 我的钱包 ${TOOLS} 下载客户端 ${FORMS}`],
  ['manager', `完成订单 我的钱包 ${TOOLS} ${FORMS}`],
  ['driver', `完成订单 我的钱包 订单管理 动态数据 填写记录 日常报销 ${FORMS}`],
  ['reviewer', `我的钱包 动态数据 填写记录 审核中心 ${FORMS}`],
  ['clerk', 'ERP系统 动态数据 填写记录 日常报销 日常报销'],
] as const) {
  test(`the ${account} sees their own entries on the hub`, async ({ app }) => {
    await openAs(app, account, MINE)
    await expect(app.screen.locator('.page-body').getByRole('button')).toHaveText([
      ...entries.split(' '),
      '退出登录',
    ])
  })
}

test('the promotion closes with a message, since it has no data', async ({ app }) => {
  await openAs(app, 'admin', MINE)
  await press(app, '下载客户端')
  await expect(app.toast).toHaveText('加载下载信息失败')
  await expect(app.page.getByRole('dialog')).toBeHidden()
})

test('the profile is checked, saved whole and shown on the hub', async ({ app, office }) => {
  await openAs(app, 'driver', MINE)
  await press(app, '编辑资料')
  await expect(app.screen.getByLabel('邮箱')).toHaveValue('driver@mivoland.example')
  await press(app, '提交')
  await expect(app.toast).toHaveText('修改成功')

  await app.screen.getByLabel('用户昵称').fill('田中 ケン')
  await app.screen.getByLabel('手机号码').fill('09012345678')
  await press(app, '提交')
  await expect(app.screen.getByText('请输入正确的手机号码')).toBeVisible()

  await app.screen.getByLabel('手机号码').fill('13912345678')
  const held = await app.hold('PUT /system/user/profile/update')
  await button(app, '提交').dblclick({ force: true })
  await held.arrived
  held.release()
  await expect.poll(() => app.stored('ustore_nick')).toBe('田中 ケン')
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

  await app.fail('GET /system/user/profile/get', { body: { code: 403 } })
  await press(app, '编辑资料')
  await app.screen.getByLabel('邮箱').fill('ken@mivoland.example')
  await expect(app.screen.getByLabel('用户昵称')).toHaveValue('田中 ケン')
})

test('an avatar is uploaded at once, and stays when the next upload brings no address', async ({
  app,
  office,
  page,
}) => {
  async function upload() {
    await press(app, '点击更换头像')
    await app.choosePhotos(button(app, '从相册选择'), { width: 1200, height: 400 })
  }
  await openAs(app, 'driver', '/pages/mine/info/edit')
  await upload()
  await expect(app.toast).toHaveText('头像上传成功')
  const avatar = String((await storedDriver(office))?.avatar)
  expect(await inspectPicture(page, avatar)).toMatchObject({ width: 1080, height: 360 })

  await app.fail(AVATAR_UPLOAD, { body: { code: 0, data: null } })
  await upload()
  await expect(app.toast).toHaveText('头像上传失败，请重试')
  await expect(button(app, '点击更换头像').locator('img')).toBeVisible()
  expect(await app.stored('ustore_avatar')).toBe(avatar)
})

async function drag(target: Locator, from: { x: number; y: number }, by: { x: number; y: number }) {
  const { mouse } = target.page()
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
  await openAs(app, 'driver', '/pages/mine/avatar/index')
  await press(app, '选择头像')
  await app.choosePhotos(() => answer(app, '从相册选择'))
  await drag(frame, { x: 260, y: 260 }, { x: -60, y: -110 })
  await drag(frame, { x: 100, y: 75 }, { x: -90, y: 0 })
  expect(await frame.boundingBox()).toMatchObject({ x: 0, width: 200, height: 150 })

  await press(app, '提交')
  await app.expectRoute(MINE)
  const avatar = String((await storedDriver(office))?.avatar)
  expect(await inspectPicture(page, avatar)).toMatchObject({ width: 200, height: 150 })
  expect(await app.stored('ustore_avatar')).toBe(avatar)

  await app.open('/pages/mine/avatar/index')
  await expect(frame).toBeVisible()
})

test('the password is changed, and after logging out only the new one signs in', async ({ app, office }) => {
  const { username, password } = office.credentials('driver')
  await openAs(app, 'driver', MINE)
  await press(app, '设置')
  await press(app, '修改密码')
  await app.screen.getByLabel('旧密码').fill('wrong')
  await app.screen.getByLabel('新密码').fill('fuji-3776')
  await app.screen.getByLabel('确认密码').fill('fuji-3776')
  await press(app, '提交')
  await expect(app.toast).toHaveText('旧密码不正确')
  await app.screen.getByLabel('旧密码').fill(password)
  await press(app, '提交')
  await app.expectRoute(SETTINGS)
  await press(app, '返回')

  await app.fail('POST /system/auth/logout', 'abort', { times: 1 })
  await press(app, '退出登录')
  await answer(app, '确定')
  await expect(app.toast).toContainText('网络连接异常')
  await press(app, '退出登录')
  await answer(app, '确定')
  await app.expectRoute(LOGIN)
  expect(await app.stored('App-Token')).toBeUndefined()

  await submitLogin(app, { username, password })
  await expect(app.toast).toContainText('账号密码不正确')
  await submitLogin(app, { username, password: 'fuji-3776' })
  await app.expectRoute('/pages/order/index')
})

test('the settings keep the text size and switch the language, the hub included', async ({ app }) => {
  await openAs(app, 'reviewer', MINE)
  await press(app, '设置')
  await press(app, '消息字体大小')
  await expect(button(app, '派单设置')).toBeHidden()
  await answer(app, '大')
  await expect(app.toast).toHaveText('消息字体已更新')
  await press(app, '语言设置')
  await app.screen.getByRole('option', { name: 'English' }).click()
  await answer(app, '确认')
  await expect(button(app, 'Message text size')).toContainText('Large')
  expect([await app.stored('b_im_font_scale'), await app.stored('b_app_locale')]).toEqual(['large', 'en'])
  await press(app, 'Back')
  await expect(button(app, 'Log out')).toBeVisible()
})

test('clearing a cache lowers the size in the settings', async ({ app }) => {
  await openAs(app, 'driver', '/pages/form/parking/detail?id=3')
  await expect.poll(() => app.stored('app_image_cache_v1')).toBeDefined()
  await app.open(SETTINGS)
  await expect(button(app, '缓存管理')).toContainText(/[1-9][\d.]* K?B/)
  await press(app, '缓存管理')
  await press(app, '清空本类')
  await answer(app, '确定')
  await expect(app.screen.getByRole('listitem')).toHaveCount(0)
  await press(app, '返回')
  await expect(button(app, '缓存管理')).toHaveText(/缓存管理\s*0 B/)
})

test('deleting the account only logs out, even after the page was left', async ({ app, page }) => {
  await page.clock.install()
  await openAs(app, 'driver', SETTINGS)
  await press(app, '注销账号')
  await answer(app, '确认注销')
  await expect(app.loading).toBeVisible()
  await page.clock.fastForward(1500)
  await expect(app.toast).toContainText('注销申请已提交')
  await press(app, '返回')
  await page.clock.fastForward(2500)
  await app.expectRoute(LOGIN)
  expect(app.calls('DELETE *')).toEqual([])
})

test('the wallet rounds its totals and shows each amount as it came', async ({ app, office }) => {
  await office.patch('staff', 4, { settableCommissionMoney: '100.5', cashMoney: 1200 })
  await openAs(app, 'driver', MINE)
  await press(app, '我的钱包')
  await expect(app.screen.getByRole('definition')).toHaveText(['¥56121', '¥6040'])
  await expect(button(app, '个人提成')).toContainText('100.5')
})

test('the customer analysis counts the customers, or says that it could not', async ({ app, page }) => {
  await openAs(app, 'manager', '/pages/mine/customer/statistics')
  await expect(app.screen.getByRole('definition').first()).toHaveText('7')
  await app.fail('GET /system/customer/list', 'abort')
  await press(app, '筛选')
  await page.getByRole('dialog').getByText('全部', { exact: true }).click()
  await press(app, '确认筛选')
  await expect(app.screen.getByText('客户主档总量获取失败或暂无权限')).toBeVisible()
  await expect(app.screen.getByText('全部统计时间')).toHaveCount(2)
})

test('a help answer arrives unchanged, and the web view shows only other sites', async ({
  app,
  office,
  page,
}) => {
  const view = (src: string) => app.open(`/pages/common/webview/index?src=${encodeURIComponent(src)}`)
  await view(`${office.origin}/privacy`)
  const frame = app.screen.locator('iframe').contentFrame()
  await expect(frame.getByRole('heading')).toHaveText('Privacy policy')
  expect(await frame.locator('body').evaluate(() => window.origin)).toBe('null')
  await view(new URL('/', page.url()).href)
  await expect(app.screen.locator('iframe')).toHaveCount(0)

  await openAs(app, 'driver', '/pages/mine/help/index')
  await press(app, 'Mivoland官网地址是什么？')
  await expect(app.screen.getByRole('heading')).toHaveText([
    'Mivoland官网地址是什么？',
    'Mivoland官网地址是什么？',
  ])
  await expect(app.screen.getByText('https://mivoland.example')).toBeVisible()
})

test('the hub and the settings pass the accessibility rules', async ({ app, page }) => {
  await app.signIn('admin')
  for (const route of [MINE, SETTINGS]) {
    await app.open(route)
    const { violations } = await new AxeBuilder({ page }).withTags(['wcag2a', 'wcag2aa']).analyze()
    expect(violations.map(({ id, nodes }) => [id, nodes.map(({ html }) => html)])).toEqual([])
  }
})
