import { input } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { button } from './support/screen.ts'

// A read that is refused comes back empty. Nothing may be worked out from that.

const REFUSED = { status: 403 }

test('a pick-up is not repriced from a refused equipment list', async ({ app }) => {
  await app.fail('GET /app/equipment/list', REFUSED, { times: 1 })
  await app.openAs('driver', '/pages/form/get_car/update?get_car_id=9&order_id=MV260841011')
  await button(app, '重试').click()
  await expect(input(app, '实收金额')).toHaveValue('2640')
})

test('a new return does not take refused records for an order without debts', async ({ app }) => {
  await app.fail('GET /form/order-change/page', REFUSED)
  await app.openAs('driver', '/pages/form/return_car/save?order_id=MV260841005')
  await expect(app.screen.getByRole('note').filter({ hasText: '可能有欠款未显示' })).toBeVisible()
})

test('refused money statistics do not pass for a day without takings', async ({ app }) => {
  await app.fail('GET /car/order/history/moneyStatisticsOrder', REFUSED)
  await app.openAs('manager', '/pages/form/statistics')
  await expect(button(app, '加载失败，点击重试')).toBeVisible()
})

for (const [name, fault] of [
  ['refused', REFUSED],
  ['answered with text', { body: 'busy' }],
] as const) {
  test(`a customer count that is ${name} is shown as unknown`, async ({ app }) => {
    await app.fail('GET /system/customer/list', fault)
    await app.openAs('manager', '/pages/mine/customer/statistics')
    await expect(app.screen.getByText('客户主档总量获取失败或暂无权限')).toBeVisible()
    await expect(app.screen.getByText('当前筛选条件下暂无认证分析数据').first()).toBeVisible()
    await app.expectNoToast()
  })
}
