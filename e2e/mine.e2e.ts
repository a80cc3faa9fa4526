import { expect, test } from './support/index.ts'
import { LOGIN, MINE } from './support/pages.ts'
import { answerDialog, buttonWith, tap } from './support/screen.ts'

const SETTINGS = '/pages/mine/setting/index'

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
    await app.openAs(account, MINE)
    await expect(app.screen.locator('.page-body').getByRole('button')).toHaveText([
      ...entries.split(' '),
      '退出登录',
    ])
  })
}

test('the promotion closes with a message, since it has no data', async ({ app }) => {
  await app.openAs('admin', MINE)
  await tap(app, '下载客户端')
  await app.expectToast('加载下载信息失败')
  await expect(app.page.getByRole('dialog')).toBeHidden()
})

test('the settings keep the text size and switch the language, the hub included', async ({ app }) => {
  await app.openAs('reviewer', MINE)
  await tap(app, '设置')
  await tap(app, '消息字体大小')
  await expect(buttonWith(app, '派单设置')).toBeHidden()
  await answerDialog(app, '大')
  await app.expectToast('消息字体已更新')
  await tap(app, '语言设置')
  await app.screen.getByRole('option', { name: 'English' }).click()
  await answerDialog(app, '确认')
  await expect(buttonWith(app, 'Message text size')).toContainText('Large')
  expect([await app.stored('b_im_font_scale'), await app.stored('b_app_locale')]).toEqual(['large', 'en'])
  await tap(app, 'Back')
  await expect(buttonWith(app, 'Log out')).toBeVisible()
})

test('clearing a cache lowers the size in the settings', async ({ app }) => {
  await app.openAs('driver', '/pages/form/parking/detail?id=3')
  await expect.poll(() => app.stored('app_image_cache_v1')).toBeDefined()
  await app.open(SETTINGS)
  await expect(buttonWith(app, '缓存管理')).toContainText(/[1-9][\d.]* K?B/)
  await tap(app, '缓存管理')
  await tap(app, '清空本类')
  await answerDialog(app, '确定')
  await expect(app.screen.getByRole('listitem')).toHaveCount(0)
  await tap(app, '返回')
  await expect(buttonWith(app, '缓存管理')).toHaveText(/缓存管理\s*0 B/)
})

test('deleting the account only logs out, even after the page was left', async ({ app, page }) => {
  await page.clock.install()
  await app.openAs('driver', SETTINGS)
  await tap(app, '注销账号')
  // Stopped, so that neither of the two waits can run out before the next step.
  await page.clock.pauseAt(Date.now() + 10_000)
  await answerDialog(app, '确认注销')
  await expect(app.loading).toBeVisible()
  await page.clock.runFor(1500)
  await app.expectToast(/注销申请已提交/)
  await tap(app, '返回')
  await page.clock.runFor(2500)
  await page.clock.resume()
  await app.expectRoute(LOGIN)
  expect(app.calls('DELETE *')).toEqual([])
})

test('the wallet rounds its totals and shows each amount as it came', async ({ app, office }) => {
  await office.patch('staff', 4, { settableCommissionMoney: '100.5', cashMoney: 1200 })
  await app.openAs('driver', MINE)
  await tap(app, '我的钱包')
  await expect(app.screen.getByRole('definition')).toHaveText(['¥56121', '¥6040'])
  await expect(buttonWith(app, '个人提成')).toContainText('100.5')
})

test('the customer analysis counts the customers, or says that it could not', async ({ app, page }) => {
  await app.openAs('manager', '/pages/mine/customer/statistics')
  await expect(app.screen.getByRole('definition').first()).toHaveText('7')
  await app.fail('GET /system/customer/list', 'abort')
  await tap(app, '筛选')
  await page.getByRole('dialog').getByText('全部', { exact: true }).click()
  await tap(app, '确认筛选')
  await expect(app.screen.getByText('客户主档总量获取失败或暂无权限')).toBeVisible()
  await expect(app.screen.getByText('全部统计时间')).toHaveCount(2)
})

test("the web view shows only other sites, and only the server's to whoever is signed out", async ({
  app,
  office,
  page,
}) => {
  const frame = app.screen.locator('iframe')
  const body = frame.contentFrame().locator('body')
  const view = (src: string) => app.open(`/pages/common/webview/index?src=${encodeURIComponent(src)}`)
  const stranger = 'https://site.example/'
  await view(`${office.origin}/privacy`)
  await expect(body.getByRole('heading')).toHaveText('Privacy policy')
  expect(await body.evaluate(() => window.origin)).toBe('null')
  for (const refused of [stranger, new URL('/', page.url()).href]) {
    await view(refused)
    await expect(app.screen.getByText('无法打开该页面')).toBeVisible()
    await expect(frame).toHaveCount(0)
  }

  await app.signIn('driver')
  await view(stranger)
  await expect(frame).toHaveAttribute('src', stranger)
})

test('a help answer arrives unchanged', async ({ app }) => {
  await app.openAs('driver', '/pages/mine/help/index')
  await tap(app, 'Mivoland官网地址是什么？')
  await expect(app.screen.getByRole('heading')).toHaveText([
    'Mivoland官网地址是什么？',
    'Mivoland官网地址是什么？',
  ])
  await expect(app.screen.getByText('https://mivoland.example')).toBeVisible()
})
