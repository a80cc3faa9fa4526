import { addressOf } from './routes/hostile.ts'
import { Inspector } from './routes/inspector.ts'
import { visits } from './routes/table.ts'
import type { App } from './support/app.ts'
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

const READ_AGAIN = '加载失败，点击重试'

for (const [part, account, address, call, retry, text] of [
  ['log of a car', 'admin', 'mine/car/detail?id=1', '/car/manager/carLogs/*', '重试', '外装を確認済み'],
  [
    'equipment booked with a pick-up',
    'admin',
    'form/get_car/detail?id=5',
    '/app/equipment/preselect/*',
    READ_AGAIN,
    'スタッドレスタイヤ',
  ],
  [
    'equipment of an order',
    'driver',
    'order/orderDetail?id=4',
    '/app/equipment/preselect/*',
    READ_AGAIN,
    'ジュニアシート',
  ],
  ['accident report', 'admin', 'form/accident/pdf?id=1', '/form/order-accident/get', '重试', 'MV260841013'],
  ['filter of a list', 'admin', 'erp/stock/list', '/erp/warehouse/simple-list', READ_AGAIN, '札幌 倉庫'],
] as const) {
  test(`the ${part} is not taken for missing when its read fails, and can be read again`, async ({ app }) => {
    await app.fail(`GET ${call}`, 'abort', { times: 1 })
    await app.openAs(account, `/pages/${address}`)
    await button(app, retry).click()
    await expect(app.screen.getByText(text).first()).toBeVisible()
    await expect(button(app, retry)).toBeHidden()
  })
}

const REFUSAL = { body: { code: 403, msg: '没有该操作权限', data: null } }
const answers = {
  refused: (app: App) => app.fail('GET *', REFUSAL),
  failed: (app: App) => app.fail('GET *', 'abort'),
  held: (app: App) => app.hold('GET *'),
}

/** A lone zero, an amount or a count of nothing, and the texts of lists without rows. */
const LOOKS_EMPTY = /^(¥?0(\.00)?|共 ?0.*|0 ?[项条笔位人].*|暂无(?!权限).*|未找到.*)$/
/** They count what is on the phone or being typed, show what the server never tells, or load a map. */
const EXEMPT = /cache|erp\/.*edit$|customer|common\//

for (const [name, answer] of Object.entries(answers)) {
  test(`no page takes ${name} reads for nothing there`, async ({ app, office, page }) => {
    test.slow()
    const inspector = new Inspector(app, office.origin)
    for (const account of ['admin', 'driver'] as const) {
      await app.openAs(account, '/pages/index')
      await app.finishLaunch()
      await answer(app)
      for (const { path, queries } of visits.filter((visit) => visit.account === account)) {
        if (EXEMPT.test(path)) continue
        for (const address of queries.map((query) => addressOf(path, query))) {
          await inspector.launch(address)
          if (name !== 'held') await app.settle()
          const lines = (await app.screen.innerText()).split('\n').map((line) => line.trim())
          expect
            .soft(
              lines.filter((line) => LOOKS_EMPTY.test(line)),
              address,
            )
            .toEqual([])
        }
      }
      await page.unrouteAll({ behavior: 'ignoreErrors' })
    }
  })
}
