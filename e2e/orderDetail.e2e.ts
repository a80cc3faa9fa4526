import { orderNumber } from '../sandbox/orders/seed.ts'
import { expect, test } from './support/index.ts'
import {
  answerDialog,
  button,
  clipboard,
  dial,
  dialog,
  pullDown,
  row,
  scrollToEnd,
} from './support/screen.ts'

const DETAIL = '/pages/order/orderDetail'

test('an on-site remark survives the back key and a reload', async ({ app }) => {
  await app.openAs('driver', `${DETAIL}?id=1`)
  await expect(app.screen).toContainText(/【平台】\s*チャイルドシート\s*ETCカード/)
  await expect(app.screen).toContainText('航班可能晚点')
  await expect(app.screen).not.toContainText('系统自动派车')

  await app.screen.getByRole('button', { name: '添加备注' }).click()
  await dialog(app).getByRole('textbox').fill('  ')
  await expect(dialog(app)).toContainText('请填写备注信息')
  await dialog(app).getByRole('textbox').fill(' 客人改在 2 号航站楼 ')
  await app.page.goBack()
  await app.screen.getByRole('button', { name: '添加备注' }).click()
  await answerDialog(app, '确认')
  await app.expectToast('添加成功')
  expect(app.calls('PUT *').map(({ body }) => body)).toEqual([
    { orderId: orderNumber(1), onSiteNotes: '客人改在 2 号航站楼' },
  ])

  await app.page.reload()
  await expect(app.screen).toContainText(/现场备注：\s*客人改在 2 号航站楼/)
  await app.screen.getByRole('button', { name: '添加备注' }).click()
  await expect(dialog(app).getByRole('textbox')).toHaveValue('客人改在 2 号航站楼')
})

test('the customer is dialled with a plus, and copied without markup', async ({ app, office }) => {
  await office.patch('orders', 1, { email: '<b>chen</b>&NBSP;@mail.example' })
  await app.openAs('driver', `${DETAIL}?id=1`)

  expect(await dial(app)).toBe('tel:+8613800000101')
  await row(app, '邮箱').getByRole('button', { name: '复制' }).click()
  await app.expectToast('复制成功')
  expect(await clipboard(app)).toBe('chen@mail.example')
})

test('the order number wins over the id, whatever it holds, and a refused read shows no order', async ({
  app,
  office,
}) => {
  const orderId = 'A/1 & 50%#2'
  await office.patch('orders', 4, { orderId })
  await app.openAs('driver', `${DETAIL}?id=1&orderId=${encodeURIComponent(orderId)}`)
  await expect(app.screen).toContainText(orderId)
  await expect(app.screen).toContainText(/【客户】\s*ジュニアシートx2\s*Wi-Fiルーターx1/)

  await app.fail('GET /app/order/1', { status: 403 }, { times: 1 })
  await app.open(`${DETAIL}?id=1`)
  await expect(button(app, '重试')).toBeVisible()
  await expect(button(app, '添加备注')).toBeDisabled()
  expect(app.calls('/app/equipment/preselect/*')).toHaveLength(1)

  await app.fail('GET /app/order/1', 'abort', { times: 1 })
  await app.open(`${DETAIL}?id=1`)
  await button(app, '重试').click()
  await expect(app.screen).toContainText(orderNumber(1))
})

test('the driver joins the order conversation, and can try again after a refusal', async ({ app }) => {
  const JOIN = 'POST /im/conversations/order/*/join-assigned-driver'
  await app.signIn('driver')
  await app.fail(JOIN, { body: { code: 400, msg: '群聊已满' } }, { times: 1 })
  await app.open(`${DETAIL}?id=1`)

  await app.screen.getByRole('button', { name: '加入群聊' }).click()
  await app.expectToast('群聊已满')
  await app.screen.getByRole('button', { name: '加入群聊' }).click()
  await app.expectToast('已加入群聊')
  expect(app.calls(JOIN)).toHaveLength(2)
})

test('the history leads to an order with its linked records', async ({ app, office }) => {
  // Older reports split the amount over three fields of their own.
  await office.patch('order-accident', 1, { qrMoney: null })
  await office.patch('order-commission', 2, { commissionType: [2, 4] })
  await app.openAs('driver', '/pages/order/history/index')
  await button(app, '筛选').click()
  await dialog(app).getByRole('textbox', { name: '订单号' }).fill(orderNumber(13))
  await answerDialog(app, '确认')
  await expect(app.screen.getByRole('link')).toHaveText([/还.*41013/s, /取.*41013/s])

  await app.screen.getByRole('link').first().click()
  await app.expectRoute('/pages/order/history/detail')
  for (const name of [
    '订单信息 展开',
    '个人提成 审核通过',
    '订单报销 待审核',
    '事故登记 处理中',
    '罚单登记 审核拒绝',
  ]) {
    await button(app, name).click()
  }
  await expect(app.screen).toContainText(
    /订单类型\s*还车（車を返却する）\s*外洗车（洗車場）\s*提成总金额\s*3000 JPY/,
  )
  await expect(app.screen).toContainText(/乘车票\s*无.*此单报销总计\s*5000 JPY/s)
  await expect(app.screen).toContainText(/收款方式\s*QR：20000JPY\s*备注/)
  await expect(button(app, /^(提成|报销|事故|罚单|收款|退款)$/)).toHaveText(['收款', '退款'])
})

test('the history pages with the filter last applied, and takes up its edits at a pull', async ({ app }) => {
  const HISTORY = 'GET /app/order/history*'
  const list = Array.from({ length: 30 }, (_, id) => ({ id, orderId: orderNumber(id), orderType: 1 }))
  await app.fail(HISTORY, { body: { code: 0, data: { list, total: 40 } } }, { times: 1 })
  await app.openAs('driver', '/pages/order/history/index')
  await button(app, '筛选').click()
  await dialog(app).getByRole('textbox', { name: '订单号' }).fill('nothing')
  await answerDialog(app, '关闭')
  await expect(app.screen.getByRole('link')).toHaveCount(30)
  expect(app.calls(HISTORY)).toHaveLength(1)
  await scrollToEnd(app)
  await expect
    .poll(() => app.calls(HISTORY).at(-1)?.query)
    .toEqual({ pageNum: '2', pageNo: '2', pageSize: '10' })

  await pullDown(app)
  await expect(app.screen.getByRole('link')).toHaveCount(0)
  expect((await app.lastCall(HISTORY)).query).toMatchObject({ orderId: 'nothing', pageNum: '1' })
})

test('a past order offers the forms it is known to lack, once it has loaded', async ({ app }) => {
  const [commission, claim, fine] = [button(app, '提成'), button(app, '报销'), button(app, '罚单')]
  await app.signIn('driver')
  await app.fail('GET /form/order-fine/page', { status: 500 }, { times: 1 })
  await app.fail('GET /form/order-commission/page', { status: 403 })
  const order = await app.hold('GET /app/order/17')
  await app.open(`/pages/order/history/detail?id=17&order_id=${orderNumber(17)}&order_type=2`)

  await expect(claim).toBeDisabled()
  order.release()
  await expect(claim).toBeEnabled()
  // Whoever may file a commission, but read none, is not kept from it.
  await expect(commission).toBeEnabled()

  await expect(fine).toBeDisabled()
  await button(app, '重试').click()
  await expect(fine).toBeEnabled()
  await expect(button(app, '重试')).toBeHidden()

  await test.step('one may have been filed since the page was last shown', async () => {
    await app.fail('GET /form/order-fine/page', 'abort', { times: 1 })
    await app.hide()
    await app.show()
    await expect(button(app, '重试')).toBeVisible()
    await expect(fine).toBeDisabled()
  })
})
