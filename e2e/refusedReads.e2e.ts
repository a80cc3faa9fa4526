/*
 * Makes reads fail and checks that no page presents the missing answer as a fact. Single journeys
 * come first, then tables of cases that each become a test: reads that can be repeated, and taps
 * that depend on a read. The last group opens the pages in the visits table with reads refused,
 * failed or held, and looks for lines that resemble an empty result.
 */
import type { AccountName } from '../sandbox/core/staff.ts'
import { addressOf } from './routes/hostile.ts'
import { Inspector } from './routes/inspector.ts'
import { visits } from './routes/table.ts'
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import { CONVERSATION_LIST } from './support/conversations.ts'
import { choose, input } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { answerDialog, button, dialog, tab, tap } from './support/screen.ts'

// A read that is refused comes back empty. Nothing may be worked out from that.

const REFUSED = { status: 403 }
const NO_ANSWER = '网络连接异常 请稍后再试!'

test('a pick-up is not repriced from a refused equipment list', async ({ app }) => {
  // Only the first read is refused, so the retry gets the list and the amount must be the one that
  // was filed.
  await app.fail('GET /app/equipment/list', REFUSED, { times: 1 })
  await app.openAs('driver', '/pages/form/get_car/update?get_car_id=9&order_id=MV260841011')
  await button(app, '重试').click()
  await expect(input(app, '实收金额')).toHaveValue('2640')
})

test('a new return does not take refused records for an order without debts', async ({ app }) => {
  // Refused for the whole test. The form may go on, but must say that debts could be missing.
  await app.fail('GET /form/order-change/page', REFUSED)
  await app.openAs('driver', '/pages/form/return_car/save?order_id=MV260841005')
  await expect(app.screen.getByRole('note').filter({ hasText: '可能有欠款未显示' })).toBeVisible()
})

test('refused money statistics do not pass for a day without takings', async ({ app }) => {
  await app.fail('GET /car/order/history/moneyStatisticsOrder', REFUSED)
  await app.openAs('manager', '/pages/form/statistics')
  await expect(button(app, '加载失败，点击重试')).toBeVisible()
})

// A refusal raises no toast, while an answer that is not in the expected form does. The page says
// in both cases that the number is unknown.
for (const [name, fault, toasts] of [
  ['refused', REFUSED, []],
  ['answered with text', { body: 'busy' }, [NO_ANSWER]],
] as const) {
  test(`a customer count that is ${name} is shown as unknown`, async ({ app }) => {
    await app.fail('GET /system/customer/list', fault)
    await app.openAs('manager', '/pages/mine/customer/statistics')
    await expect(app.screen.getByText('客户主档总量获取失败或暂无权限')).toBeVisible()
    await expect(app.screen.getByText('当前筛选条件下暂无认证分析数据').first()).toBeVisible()
    // The page may make the read more than once, so equal toasts are counted as one.
    expect([...new Set(await app.toasts.readAll())]).toEqual(toasts)
  })
}

const READ_AGAIN = '加载失败，点击重试'

// The address leaves out /pages/ and the call leaves out GET; both are added below. The last
// column is a text that appears only once the repeated read has brought its data.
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
    // Fails once, so the tap on the retry button meets a working server.
    await app.fail(`GET ${call}`, 'abort', { times: 1 })
    await app.openAs(account, `/pages/${address}`)
    await button(app, retry).click()
    await expect(app.screen.getByText(text).first()).toBeVisible()
    await expect(button(app, retry)).toBeHidden()
  })
}

/**
 * The other form of refusal: the call succeeds and its body carries the code, with null in place
 * of the data.
 */
const REFUSAL = { body: { code: 403, msg: '没有该操作权限', data: null } }

/**
 * One case of the loop below. What fill prepares still has working reads; the read is refused just
 * before tap, and says is the toast that must follow.
 */
interface Tap {
  name: string
  account?: AccountName
  route: string
  fill?(app: App): Promise<unknown>
  /** Refused from then on. */
  read: string
  tap(app: App): Promise<unknown>
  says: string
}

/** The refusal of a read shows no toast, and nobody may be left to wonder what became of his tap. */
const taps: Tap[] = [
  {
    name: 'on-site remark, whose order may not be read',
    route: '/pages/order/orderDetail?id=3',
    async fill(app) {
      await button(app, '添加备注').click()
      await input(app, '现场备注').fill('右后门已修')
    },
    read: 'GET /car/order/by/*',
    // The remark is saved even though its order cannot be read, unlike the bill further down,
    // where the unread record stops the save.
    tap: (app) => button(app, '确认').click(),
    says: '添加成功',
  },
  {
    name: 'first payment link, without a look at the earlier ones',
    account: 'manager',
    route: '/pages/mine/order/index',
    async fill(app) {
      await tab(app, '已取消').click()
      await button(app, '支付链接').click()
      await app.screen.getByLabel('订单金额').fill('120')
      await choose(app, '货币类型', 'USD')
      await choose(app, '账单描述', '燃料代')
      await dialog(app, '选择账单描述').getByRole('button', { name: /^确/ }).click()
      await app.screen.getByLabel('账单备注').fill('补差价')
    },
    read: 'GET *ayment*',
    async tap(app) {
      await button(dialog(app, '生成支付链接'), '确定').click()
      // The link can be copied only if it was made, so the final toast also proves the step before
      // it.
      await button(app, '复制链接').click()
    },
    says: '复制成功',
  },
  {
    name: "bill's edit, which nobody can check",
    account: 'clerk',
    route: '/pages/erp/stock/bill-edit?billType=out&id=1',
    fill: (app) => input(app, '单据备注').fill('期限切れ'),
    read: 'GET /erp/stock-out/get',
    tap: (app) => button(app, '保存修改').click(),
    says: '无法确认记录的状态，未提交，请稍后重试',
  },
  {
    name: 'invoice photo, whose record nobody can check',
    account: 'admin',
    route: '/pages/form/return_car/detail?id=5',
    async fill(app) {
      await button(app, '操作').click()
      await button(app, '上传发票').click()
    },
    read: 'GET /form/order-return/get',
    tap: (app) => answerDialog(app, '提交'),
    says: '暂无权限',
  },
  {
    name: 'items of a formal invoice',
    account: 'admin',
    route: '/pages/form/return_car/detail?id=5',
    fill: (app) => button(app, '操作').click(),
    read: 'GET /form/invoiceItemConfig/enabledList',
    tap: (app) => button(app, '新增电子发票').click(),
    says: '暂无权限',
  },
  {
    name: 'list of quick replies',
    route: `/pages/message/chat?chatId=${chats.managerAndDriver}`,
    fill: (app) => button(app, '更多').click(),
    read: 'GET /app/quickReply/*',
    tap: (app) => tap(app, '知识库'),
    says: '暂无权限',
  },
  {
    name: 'search for the order of a new group',
    account: 'manager',
    route: CONVERSATION_LIST,
    async fill(app) {
      await tap(app, '新建群聊')
      await dialog(app, '新建群聊').getByLabel('关联订单号').fill('MV260841002')
    },
    read: 'GET /car/order/page',
    tap: (app) => answerDialog(app, '搜索'),
    says: '未找到匹配订单',
  },
]

// The rest keeps fill and tap together, so the optional fill can be called in place.
for (const { name, account = 'driver', route, read, says, ...steps } of taps) {
  test(`behind a tap: ${name}`, async ({ app }) => {
    await app.openAs(account, route)
    await app.finishLaunch()
    await steps.fill?.(app)
    // The page's own reads must be finished first, or the refusal would hit them and not the one
    // behind the tap.
    await app.settle()
    // Clears away toasts from the preparation, so none of them is taken for the answer to the tap.
    await app.toasts.readAll()
    const earlier = app.calls(read).length
    await app.fail(read, REFUSAL)
    await steps.tap(app)
    await app.expectToast(says)
    // Without a further call the toast would prove nothing about a refused read.
    expect(app.calls(read).length).toBeGreaterThan(earlier)
  })
}

/**
 * Three ways for a read to bring nothing: refused in the body, broken off, or never answered.
 */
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
    // Triples the time limit, because one test goes through the pages of two accounts.
    test.slow()
    const inspector = new Inspector(app, office.origin)
    for (const account of ['admin', 'driver'] as const) {
      // Signing in and launching need working reads, so they come before the answer is put in
      // place.
      await app.openAs(account, '/pages/index')
      await app.finishLaunch()
      await answer(app)
      for (const { path, queries } of visits.filter((visit) => visit.account === account)) {
        if (EXEMPT.test(path)) continue
        for (const address of queries.map((query) => addressOf(path, query))) {
          await inspector.launch(address)
          // Held reads stay open until released, so waiting for the page to settle would not end.
          if (name !== 'held') await app.settle()
          // Split and trimmed, each visible line meets the pattern by itself.
          const lines = (await app.screen.innerText()).split('\n').map((line) => line.trim())
          expect
            .soft(
              lines.filter((line) => LOOKS_EMPTY.test(line)),
              address,
            )
            .toEqual([])
        }
      }
      // Takes the faults away so that the next account can sign in. Errors from handlers still at
      // work, such as held reads, are ignored.
      await page.unrouteAll({ behavior: 'ignoreErrors' })
    }
  })
}
