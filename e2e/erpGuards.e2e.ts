/*
 * Browser tests of what the ERP pages refuse or hold back: pages closed to a role, records that
 * fail to load, replies that get lost, and confirmations that no longer fit the bill on screen. A
 * test opens a page as one role, makes requests fail or wait through `app`, and changes rights or
 * stored data behind the page's back through `office`. A failure or a hold has to be set up before
 * the step that sends the request, or that request slips through. Results are read from toasts,
 * routes and buttons, and from the recorded calls where the point is that nothing was sent.
 */
import { findBarriers } from './support/accessibility.ts'
import { audit, editorReady, fillPurchase, itemCard, pickRow, reverseAudit } from './support/erp.ts'
import { input, pick, picker } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { answerDialog, button, cards, dialog, row } from './support/screen.ts'

/** The list, detail and edit page of a kind, each in place of the star. */
const KINDS = [
  ...['product/*', 'purchase/*', 'sale/*', 'purchase/in-*', 'sale/out-*'],
  ...['finance/receipt/*', 'finance/payment/*', 'repair/*'],
  ...['in', 'out', 'move', 'check'].map((type) => `stock/bill-*?billType=${type}`),
]
/**
 * Given to `app.fail` for reads, together with `times: 1`, so that the retry in the same test gets
 * a real answer.
 */
const REFUSED = { status: 403 }

// Makes twelve tests, one for each pattern, so a failing kind is named in the report.
for (const kind of KINDS) {
  test(`a user who may only query is offered no way to write on ${kind}`, async ({ app }) => {
    // `sale/out-*` with `list` becomes `/pages/erp/sale/out-list`. `replace` with a string changes
    // the first star only, so a pattern may hold just one.
    const route = (page: string) => `/pages/erp/${kind.replace('*', page)}`
    // Stock bills already carry `?billType=`, so their id has to follow with `&`, as in
    // `stock/bill-detail?billType=in&id=1`.
    const ofFirst = (page: string) => `${route(page)}${kind.includes('?') ? '&' : '?'}id=1`
    const writing = button(app, /^(新增|编辑|审核通过|反审核)$/)
    await app.openAs('viewer', route('list'))
    // A count of 0 would pass at once on a page that is still empty, so wait for data before
    // looking for buttons. The detail page waits for its heading for the same reason.
    await expect(cards(app).first()).toBeVisible()
    await expect(writing).toHaveCount(0)
    await app.open(ofFirst('detail'))
    await expect(app.screen.getByText('备注信息')).toBeVisible()
    await expect(writing).toHaveCount(0)
    // Without an id the editor makes a new record, with one it changes record 1. Both ways in have
    // to be closed.
    for (const edit of [route('edit'), ofFirst('edit')]) {
      await app.open(edit)
      await app.expectToast('暂无页面访问权限')
      await app.expectRoute('/pages/mine/index')
    }
  })
}

test('the right to read one kind of stock bill opens no other', async ({ app, office }) => {
  await office.setRights('viewer', { permissions: ['erp:stock-check:query'] })
  await app.openAs('viewer', '/pages/erp/stock/todo')
  await expect(app.screen.getByText('共 1 项')).toBeVisible()
  // The array form also checks the number of buttons, so a second kind of bill waiting for audit
  // would fail here.
  await expect(button(app, /待审核$/)).toHaveText([/库存盘点/])
  await app.open('/pages/erp/stock/bill-list?billType=in')
  await app.expectToast('暂无其它入库查看权限')
  await app.expectRoute('/pages/mine/index')
})

test("an administrator's role alone opens no page, and nothing is asked for", async ({ app, office }) => {
  await office.setRights('admin', { permissions: [] })
  await app.signIn('admin')
  for (const [route, refusal] of [
    ['index', '暂无ERP系统访问权限'],
    ['sale/list', '暂无销售订单查看权限'],
    ['purchase/in-detail?id=1', '暂无采购入库查看权限'],
    ['purchase/edit', '暂无新增采购订单权限'],
    ['stock/record?productId=3', '暂无库存流水查看权限'],
    ['stock/bill-detail?billType=move&id=1', '暂无库存调拨查看权限'],
  ] as const) {
    await app.open(`/pages/erp/${route}`)
    await app.expectToast(refusal)
    await app.expectRoute('/pages/mine/index')
  }
  // The toast and the redirect would also fit a page that asked the server first and was turned
  // down. The empty list rules that out.
  expect(app.calls('/erp/*')).toEqual([])
})

// Page path and API resource are listed apart because they differ for receipts: `finance/receipt`
// against `finance-receipt`.
for (const [route, resource, field] of [
  ['product', 'product', '产品名称'],
  ['finance/receipt', 'finance-receipt', '优惠金额'],
] as const) {
  test(`a ${resource} that did not load offers no save, and can be loaded again`, async ({ app }) => {
    await app.signIn('clerk')
    await app.fail(`GET /erp/${resource}/get`, REFUSED, { times: 1 })
    await app.open(`/pages/erp/${route}/edit?id=1`)
    await app.expectToast(/^获取.+失败$/)
    await expect(button(app, '保存修改')).toBeHidden()
    await button(app, '重试').click()
    await expect(input(app, field)).not.toHaveValue('')
    await expect(button(app, '保存修改')).toBeVisible()
  })
}

test('an option list that failed is asked for again by its picker', async ({ app }) => {
  await app.signIn('clerk')
  // Both failures must be used up before 重试 is clicked, since that request has to succeed for the
  // option to appear.
  await app.fail('/erp/supplier/simple-list', 'abort', { times: 2 })
  await app.open('/pages/erp/purchase/edit')
  await editorReady(app)
  // Typed before the retry, so that the last check can show that neither the reloaded list nor the
  // picks reset the form.
  await input(app, '定金金额').fill('500')
  await picker(app, '供应商').click()
  await button(dialog(app), '重试').click()
  await dialog(app).getByRole('option', { name: '東和' }).click()
  await expect(picker(app, '供应商')).toHaveText('東和自動車部品')
  await pick(app, '结算账户', '小口現金')
  await expect(input(app, '定金金额')).toHaveValue('500')
})

test('a bill that has not arrived offers no audit, and can be loaded again', async ({ app }) => {
  await app.signIn('manager')
  await app.fail('GET /erp/purchase-order/get', REFUSED, { times: 1 })
  await app.open('/pages/erp/purchase/detail?id=2')
  await expect(button(app, '重试')).toBeVisible()
  await expect(app.screen.getByText(/审核|¥/)).toHaveCount(0)

  // Keeps the second request open. `arrived` settles once it is under way, so the count of 0 is
  // checked while the bill is still out, not before the click took effect.
  const reply = await app.hold('GET /erp/purchase-order/get')
  await button(app, '重试').click()
  await reply.arrived
  await expect(button(app, /审核/)).toHaveCount(0)
  reply.release()
  await expect(button(app, '反审核')).toBeVisible()
  await expect(button(app, '重试')).toBeHidden()
})

test('an audit whose reply was lost is shown as done', async ({ app }) => {
  await app.openAs('manager', '/pages/erp/purchase/detail?id=1')
  await app.fail('PUT */update-status', 'lose-reply', { times: 1 })
  await audit(app)
  // Follows without a reload in between, so the page itself must have come to show the bill as
  // audited although the reply was lost.
  await reverseAudit(app)
})

test('a bill whose reply was lost is created once, as it stands when it is sent again', async ({
  app,
  office,
}) => {
  await app.openAs('clerk', '/pages/erp/purchase/edit')
  await fillPurchase(app)
  await app.fail('POST */create', 'lose-reply', { times: 1 })
  await button(app, '创建采购订单').click()
  await app.expectToast('未收到答复，可能已创建，请在此重试')
  // Changed between the two sends, so that a mere replay of the first body would be noticed.
  await input(app, '备注').first().fill('至急')
  await button(app, '创建采购订单').click()
  await app.expectToast('创建成功')
  await expect(row(app, '合计数量')).toHaveText('10.00')
  // Four orders were there before. `toMatchObject` checks the length of an array, so a second
  // creation, making six rows, fails. The empty objects match whatever the older rows hold.
  expect(await office.rows('erp-purchase-order')).toMatchObject([{}, {}, {}, {}, { remark: '至急' }])
})

test('a bill whose reply was lost counts as created, also once it has been audited', async ({
  app,
  office,
}) => {
  await app.openAs('clerk', '/pages/erp/purchase/in-edit')
  await editorReady(app)
  await picker(app, '采购订单').click()
  await pickRow(app, '0002')
  await app.fail('POST */create', 'lose-reply', { times: 1 })
  await button(app, /^创建/).click()
  await app.expectToast('未收到答复，可能已创建，请在此重试')
  await app.hide()
  // Puts the page's clock two minutes ahead while the app is hidden, as if the user had come back
  // later. Status 20, set below, is the audited state.
  await app.page.clock.setFixedTime(Date.now() + 120_000)
  await app.show()
  await office.patch('erp-purchase-in', 4, { status: 20 })
  await button(app, /^创建/).click()
  await app.expectToast('创建成功')
  await app.expectRoute('/pages/erp/purchase/in-detail')
  // The second click ends in success and on the detail page. The empty list shows that it got
  // there without trying to write over the audited bill.
  expect(app.calls('PUT */update')).toEqual([])
})

test('a yes that was given over another bill audits neither', async ({ app, page }) => {
  await app.openAs('manager', '/pages/erp/purchase/detail?id=1')
  await button(app, '审核通过').click()
  // A change of the hash alone moves to the other bill without a reload, which leaves the question
  // about the first one open.
  await page.evaluate(() => (location.hash = '/pages/erp/sale/detail?id=1'))
  await app.expectRoute('/pages/erp/sale/detail')
  await answerDialog(app, '确定')
  // Gives a wrongly sent request time to go out. Without this the empty list could be read too
  // early.
  await app.settle()
  expect(app.calls('PUT /erp/*')).toEqual([])
})

test('an order that cannot be fetched leaves the sheet open and the form as it was', async ({ app }) => {
  await app.openAs('clerk', '/pages/erp/purchase/in-edit')
  await editorReady(app)
  await app.fail('GET /erp/purchase-order/get', REFUSED, { times: 1 })
  await picker(app, '采购订单').click()
  const order = dialog(app).getByRole('button', { name: /0004$/ })
  await order.click()
  await app.expectToast('获取采购订单失败')
  await expect(row(app, '采购订单号')).toHaveText('未选择')

  // The same locator is clicked again, which works only if the sheet has stayed open after the
  // failure.
  await order.click()
  await expect(itemCard(app, 'サマータイヤ')).toBeVisible()
})

test('an audited bill is not opened for editing', async ({ app, office }) => {
  await app.openAs('clerk', '/pages/erp/sale/detail?id=1')
  await expect(button(app, '编辑')).toBeVisible()
  // Audited by somebody else, so the page still shows the old state and offers 编辑. The click has
  // to find out.
  await office.call('manager', 'PUT /erp/sale-order/update-status?id=1&status=20')
  await button(app, '编辑').click()
  await app.expectToast('已审核销售订单不支持修改')
  await expect(row(app, '审核状态')).toHaveText('已审核')
  await expect(button(app, '编辑')).toBeHidden()
})

test.describe('on a tall screen', () => {
  test.use({ viewport: { width: 360, height: 2400 } })

  test('the screens have no serious barrier', async ({ app, page }) => {
    test.slow()
    // `expect.soft` notes a failure and goes on, so one run reports the barriers of all the
    // screens, with the route as the message.
    const check = async (screen: string) => expect.soft(await findBarriers(page), screen).toEqual([])
    await app.signIn('manager')
    for (const [route, landmark] of [
      ['index', '共 9 项'],
      ['purchase/list', '共 4 条'],
      ['purchase/detail?id=2', '备注信息'],
      ['sale/edit?id=1', '更换产品'],
      ['stock/list', '共 8 条'],
      ['stock/record?productId=3&productName=A', '共 1 条'],
      ['finance/payment/edit?id=1', '历史已付'],
      ['repair/edit?id=1', 'ブレーキパッド'],
      ['sale/out-edit', '请先选择销售订单'],
    ] as const) {
      await app.open(`/pages/erp/${route}`)
      // A page that is still loading would be searched without its content, so wait for a text
      // that belongs to it.
      await app.screen.getByText(landmark).waitFor()
      await check(route)
    }
    // Goes on from the last route of the table, `sale/out-edit`, which is still open. Another
    // route at the end of the table would break this.
    await picker(app, '销售订单').click()
    await pickRow(app, '成田観光バス')
    await check('rows from an order')
  })
})
