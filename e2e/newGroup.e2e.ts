/*
 * Takes the new-group sheet through choosing members, matching an order and sending the creation.
 * Before each test a manager opens the conversation list and then the sheet, so every test starts
 * inside it. `app.fail` and `app.hold`, given the `VERIFY` and `CREATE` patterns, produce
 * refusals, lost replies and late answers at the chosen moment.
 */
import { demoAccounts } from '../sandbox/core/staff.ts'
import { customerId } from '../sandbox/im/people.ts'
import { orderNumber } from '../sandbox/orders/seed.ts'
import type { App } from './support/app.ts'
import { chatRows, CONVERSATION_LIST } from './support/conversations.ts'
import { expect, test } from './support/index.ts'
import { answerDialog, button, buttonWith, dialog, inputMethod, pullDown, tap } from './support/screen.ts'

const { admin, manager, driver } = demoAccounts
const ORDER = orderNumber(2)
const VERIFY = 'GET /im/order/verify/*'
const CREATE = 'POST /im/conversations/group'

const sheet = (app: App) => dialog(app, '新建群聊')

/**
 * Does not check the outcome; the caller asserts on the toast or the row that follows.
 */
async function searchOrder(app: App, number: string) {
  await sheet(app).getByLabel('关联订单号').fill(number)
  await answerDialog(app, '搜索')
}

test.beforeEach(async ({ app }) => {
  await app.openAs('manager', CONVERSATION_LIST)
  await tap(app, '新建群聊')
})

test('a group is created for a verified order, with its customer', async ({ app, secondApp }) => {
  // The driver's list is open before the group exists, and is pulled down at the end to find it.
  await secondApp.openAs('driver', CONVERSATION_LIST)
  await expect(chatRows(secondApp)).toHaveCount(4)
  await expect(button(secondApp, '新建群聊')).toHaveCount(0)

  await answerDialog(app, '创建群聊')
  await app.expectToast('请输入群聊名称')
  await sheet(app).getByLabel('群聊名称').fill('接机')
  await answerDialog(app, '创建群聊')
  await app.expectToast('请至少选择一名成员')
  await sheet(app).getByRole('checkbox', { name: driver.nickname }).click()
  await expect(sheet(app).getByRole('checkbox', { name: manager.nickname })).toHaveCount(0)
  // Four characters are one short of the minimum, so no order is matched and the creation after it
  // is still refused.
  await searchOrder(app, '1234')
  await app.expectToast('至少输入订单号后5位')
  await answerDialog(app, '创建群聊')
  await app.expectToast('请先搜索并确认订单')

  await searchOrder(app, ORDER)
  await app.expectToast('订单已匹配')
  // Matching adds the customer to the driver, which makes 2. Pressing the matched button drops the
  // match and the count returns to 1, but the name that the match wrote over the typed one stays.
  await expect(sheet(app)).toContainText('已选 2 人')
  await answerDialog(app, '已匹配')
  await expect(sheet(app)).toContainText('已选 1 人')
  await expect(sheet(app).getByLabel('群聊名称')).toHaveValue(`${ORDER}群聊`)

  // Without its last character the number fits several orders, so one has to be picked by hand.
  await searchOrder(app, ORDER.slice(0, -1))
  await app.expectToast('找到多条订单，请选择')
  await tap(sheet(app), ORDER)
  await expect(sheet(app)).toContainText('客户会自动加入群聊')

  // A success code with empty `data` counts as a failure, whereas an aborted request leaves open
  // whether the group was made.
  await app.fail(CREATE, { body: { code: 0, data: {} } }, { times: 1 })
  await answerDialog(app, '创建群聊')
  await app.expectToast('创建群聊失败')
  await app.fail(CREATE, 'abort', { times: 1 })
  await answerDialog(app, '创建群聊')
  await app.expectToast('未收到答复，可能已创建，请先查看列表')
  const creation = await app.hold(CREATE)
  await answerDialog(app, '创建群聊')
  await creation.arrived
  // Escape comes while the creation is in flight; the sheet must stay open with its button
  // disabled.
  await app.page.keyboard.press('Escape')
  await expect(button(sheet(app), '创建中...')).toBeDisabled()
  creation.release()
  await app.expectToast('群聊创建成功')
  // The manager is not in the request, but is added to the members in the chat's address below.
  const memberIds = [driver.id, customerId(1)]
  expect((await app.lastCall(CREATE)).body).toEqual({
    conversationName: `${ORDER}群聊`,
    memberIds,
    orderId: ORDER,
  })

  await pullDown(secondApp)
  await expect(chatRows(secondApp, `${ORDER}群聊`)).toBeVisible()
  await app.expectRoute('/pages/message/chat')
  expect(decodeURIComponent(app.page.url())).toContain(
    `type=group&members=${JSON.stringify([...memberIds, manager.id])}&orderId=${ORDER}`,
  )
})

test('a group whose creation lost its reply is in the list that the user is sent to', async ({ app }) => {
  await sheet(app).getByLabel('群聊名称').fill('接机')
  await sheet(app).getByRole('checkbox', { name: driver.nickname }).click()
  // The server does create the group here and only its answer is lost, as the row found at the end
  // shows.
  await app.fail(CREATE, 'lose-reply', { times: 1 })
  await answerDialog(app, '创建群聊')
  await app.expectToast('未收到答复，可能已创建，请先查看列表')
  // Closing the sheet is enough to bring up the new row; the list is not pulled down.
  await answerDialog(app, '取消')
  await expect(chatRows(app, '接机')).toBeVisible()
})

test('a search follows what an input method is composing, so that a tap takes the row under the finger', async ({
  app,
}) => {
  const compose = await inputMethod(app)
  await searchOrder(app, ORDER.slice(0, -1))
  await expect(buttonWith(sheet(app), ORDER)).toBeVisible()
  await sheet(app).getByLabel('关联订单号').click()
  // Composing a further digit must already drop the row found for the shorter number.
  await compose('２')
  await expect(buttonWith(sheet(app), ORDER)).toBeHidden()

  await sheet(app).getByRole('searchbox').click()
  await compose('田')
  const staff = sheet(app).getByRole('checkbox')
  await expect(staff).toContainText([admin.nickname, driver.nickname])
  await staff.filter({ hasText: driver.nickname }).tap()
  // Narrowed to ticked rows, the locator must match exactly one element, so a tick on a second row
  // would fail too.
  await expect(staff.and(app.page.getByRole('checkbox', { checked: true }))).toContainText(driver.nickname)
})

test('a verification that is refused, empty or late matches no order, and a lost connection closes nothing', async ({
  app,
}) => {
  for (const fault of [{ status: 403 }, { body: { code: 0, data: [] } }, { body: { code: 0, data: null } }]) {
    await app.fail(VERIFY, fault, { times: 1 })
    await searchOrder(app, ORDER)
    await app.expectToast('订单核验失败')
    await expect(sheet(app)).toContainText('已选 0 人')
  }

  // The first search is still pending when its sheet is closed and a new one opened. Its late
  // answer must not touch the new form: a match would replace the typed name with the order's.
  const late = await app.hold(VERIFY)
  await searchOrder(app, ORDER)
  await late.arrived
  await answerDialog(app, '取消')
  await app.fail('GET /im/contacts', 'abort', { times: 1 })
  await tap(app, '新建群聊')
  await answerDialog(app, '重试')
  await expect(sheet(app).getByRole('checkbox', { name: driver.nickname })).toBeVisible()
  await sheet(app).getByLabel('群聊名称').fill('另一个群')
  const answered = app.page.waitForResponse(/order\/verify/)
  late.release()
  await answered
  // From here the permission check gets no connection when the app comes back, and the sheet must
  // stay open and usable.
  await app.fail('GET /im/permission/group-manage', 'abort')
  await app.hide()
  await app.show()
  await app.settle()
  await searchOrder(app, '没有这个订单')
  await app.expectToast('未找到匹配订单')
  await expect(sheet(app).getByLabel('群聊名称')).toHaveValue('另一个群')
})
