/*
 * Plays chats between demo accounts, often on two phones at once, with the sandbox acting as the
 * other side. Messages travel over a socket while history, read marks and transfers are plain
 * calls, so many tests cut, drop or delay one of the two and check that nothing is lost, doubled
 * or marked read too early. The order of steps matters throughout: routes, failures and seeded
 * storage are set before the page or tap that meets them.
 */
import { demoAccounts } from '../sandbox/core/staff.ts'
import type { Message } from '../sandbox/im/records.ts'
import { orderNumber } from '../sandbox/orders/seed.ts'
import { findBarriers } from './support/accessibility.ts'
import { chats } from './support/chat.ts'
import { bubble, CHAT, composerField, messageRows, openChat, sendText } from './support/chatSteps.ts'
import { expect, test } from './support/index.ts'
import { button, buttonWith, dialog } from './support/screen.ts'

const DIRECT = chats.managerAndDriver

test('a text is sent, read and recalled', async ({ app, secondApp, office }) => {
  await openChat(app, 'manager', DIRECT)
  await sendText(app, '  到了吗  ')
  const row = messageRows(app, '到了吗')
  // Checked before the driver opens the chat, since the state then moves on to 已读.
  await expect(row).toContainText('已发送')
  await expect(composerField(app)).toHaveValue('')
  await expect(composerField(app)).toBeFocused()

  await openChat(secondApp, 'driver', DIRECT)
  await expect(bubble(secondApp)).toHaveText('到了吗')
  await expect(row).toContainText('已读')
  await secondApp.lastCall(`POST /im/conversations/${DIRECT}/read`)

  // The strict comparison finds the message only if it was stored without the spaces typed around
  // it.
  const sent = (await office.rows<Message>('messages')).find(({ content }) => content === '到了吗')
  await office.call('manager', `POST /im/messages/${sent?.id}/recall`)
  await expect(messageRows(app).last()).toContainText('你撤回了一条消息')
  await expect(messageRows(secondApp).last()).toContainText(`${demoAccounts.manager.nickname}撤回了一条消息`)
})

test('a double tap sends once, and leaves the keyboard up and the panels shut', async ({ app, page }) => {
  // Installed before the page opens, so that the page's timers run on this clock. pauseAt can only
  // go forward, which is why it is given a time five seconds ahead.
  await page.clock.install()
  await openChat(app, 'manager', DIRECT)
  await composerField(app).fill('到了吗')
  // Time stands still between the taps, however busy the machine.
  await page.clock.pauseAt(Date.now() + 5000)
  await button(app, '发送').dblclick()
  await page.clock.resume()
  await expect(button(app, '更多')).toHaveAttribute('aria-expanded', 'false')
  await expect(composerField(app)).toBeFocused()
  await expect(messageRows(app, '到了吗')).toHaveCount(1)
})

test('a history that failed to load is asked for again by a tap', async ({ app, office }) => {
  await app.openAs('driver', '/pages/order/orderDetail?id=3')
  // The socket, when it opens, asks again by itself.
  await office.chat.expectSockets('driver')
  // Fails a single request, so the tap on 重试 gets through.
  await app.fail(`GET /im/conversations/${chats.order3}/messages`, 'abort', { times: 1 })
  await buttonWith(app, '群聊').click()
  await button(app, '重试').click()
  await expect(messageRows(app).last()).toBeInViewport()
  await expect(button(app, '重试')).toBeHidden()
})

test('a chat shows its history without waiting for the socket, and why it may not be read', async ({
  app,
  office,
}) => {
  await office.chat.cutOff('driver')
  await app.openAs('driver', `${CHAT}?chatId=${DIRECT}`)
  await expect(messageRows(app).last()).toBeInViewport({ timeout: 4000 })

  // The driver is not in this chat. A retry could not change that, so the reason is shown without
  // the 重试 button.
  await app.open(`${CHAT}?chatId=${chats.adminAndManager}`)
  await expect(app.screen.getByText('您不是该会话的成员')).toBeVisible()
  await expect(button(app, '重试')).toBeHidden()
})

test('who is added to a group again reads there what was written meanwhile', async ({
  app,
  secondApp,
  office,
}) => {
  const [group = 0] = await office.chat.seedGroups(['manager', 'driver', 'driver2'])
  const members = `/im/conversations/${group}/members`
  // The two phones of the same driver differ on purpose: this one has the chat open when the
  // driver is removed, the other opens it afterwards and is refused. Both must show the missed
  // text once the driver is back, without being reloaded.
  await openChat(app, 'driver', group)
  await app.finishLaunch()
  await office.call('manager', `DELETE ${members}/${demoAccounts.driver.id}`)
  await office.chat.send('manager', group, '不在时')
  await secondApp.openAs('driver', `${CHAT}?chatId=${group}`)
  await expect(secondApp.screen.getByText('您不是该会话的成员')).toBeVisible()
  await secondApp.finishLaunch()

  await office.call('manager', `POST ${members}`, { userIds: [demoAccounts.driver.id] })
  for (const phone of [app, secondApp]) await expect(messageRows(phone, '不在时')).toHaveCount(1)
  await expect(secondApp.screen.getByText('您不是该会话的成员')).toBeHidden()
})

test('a text written while the socket is down goes out after a reload, once', async ({
  app,
  secondApp,
  office,
  page,
}) => {
  await openChat(secondApp, 'driver', DIRECT)
  await openChat(app, 'manager', DIRECT)
  await office.chat.cutOff('manager')
  await office.chat.expectSockets('manager', 0)
  await sendText(app, '隧道里写的')
  await app.expectToast('网络连接中，消息将自动发送')
  await expect(messageRows(app, '隧道里写的')).toContainText('发送中')

  // Leaving the page while the connection is still cut ends whatever was held in memory, so the
  // text can only go out later if it was stored on the phone.
  await page.goto('about:blank')
  await office.chat.restore()
  await app.open(`${CHAT}?chatId=${DIRECT}`)
  await expect(messageRows(app, '隧道里写的')).toContainText(/已发送|已读/)
  // A later message serves as a marker: when it is on both screens, a second copy of the earlier
  // text would have had its chance to appear.
  await office.chat.send('manager', DIRECT, '之后')
  for (const phone of [app, secondApp]) {
    await expect(bubble(phone)).toHaveText('之后')
    await expect(messageRows(phone, '隧道里写的')).toHaveCount(1)
  }
})

test('a chat that nobody touches hears again after its token has run out', async ({ app, office }) => {
  // Without the polls, whose calls would renew it.
  await office.setRights('driver', { permissions: ['system:message:menu'] })
  await openChat(app, 'driver', DIRECT)
  await app.finishLaunch()
  await office.expireTokens()
  await office.chat.drop('driver')
  // Sent right after the drop, without waiting for the new socket, so the chat may have to catch
  // up on a text it did not hear live.
  await office.chat.send('manager', DIRECT, '听得到吗')
  await office.chat.expectSockets('driver')
  await expect(bubble(app)).toHaveText('听得到吗')
})

test('a refused text is sent again by a tap, in the row that it had', async ({ app, page }) => {
  let refusals = 1
  await page.routeWebSocket(/./, (socket) => {
    const server = socket.connectToServer()
    socket.onMessage((text) => {
      const frame = JSON.parse(String(text))
      // The counter is touched only for text frames. The first finds 1, is sent back to the page
      // as an error and leaves 0; the next finds 0 and goes to the server. Other frames pass, and
      // what the server sends reaches the page by itself.
      if (frame.type === 'text' && refusals-- > 0) socket.send(JSON.stringify({ ...frame, type: 'error' }))
      else server.send(text)
    })
  })
  await openChat(app, 'manager', DIRECT)
  await sendText(app, '再试一次')
  const row = messageRows(app, '再试一次')
  // The mark sits on the element itself. It is still there at the end only if the resent text kept
  // its row and was not drawn anew.
  await row.evaluate((element) => element.setAttribute('data-first', ''))
  await button(row, '发送失败，点击重试').click()
  await expect(row).toContainText('已发送')
  await expect(row).toHaveAttribute('data-first')
})

test('what a peer writes is only ever text, and only web links open', async ({ app, office, page }) => {
  await openChat(app, 'manager', DIRECT)
  // Replaces window.open with a recorder, so no tab opens and the address can be read from the
  // body. It is set after the chat has loaded, as a page load would undo it.
  await page.evaluate(() => {
    window.open = (url) => {
      document.body.dataset.opened = String(url)
      return null
    }
  })
  const text = '<img src=x onerror=alert(1)> javascript:alert(1) www.example.jp/a。'
  await office.chat.send('driver', DIRECT, text)
  await expect(bubble(app)).toHaveText(text)
  await bubble(app).getByRole('link').click()
  await expect(page.locator('body')).toHaveAttribute('data-opened', 'https://www.example.jp/a')

  await office.chat.send('driver', DIRECT, '_doc/secret.jpg', { type: 'image' })
  await expect(button(bubble(app), '图片')).toBeVisible()
  await expect(bubble(app).locator('img')).toHaveCount(0)

  // The id holds characters with a meaning in addresses. Encoded as A%26id%3D1%23x it stays one
  // parameter and cannot add an id of its own.
  await office.chat.send('driver', DIRECT, JSON.stringify({ orderId: 'A&id=1#x', car: [] }), {
    type: 'order',
  })
  await button(bubble(app, '状态-'), '查看订单').click()
  await expect(page).toHaveURL(/orderDetail\?orderId=A%26id%3D1%23x$/)
})

test('a picture is kept on the phone, and fetched again after an outage or when its copy is gone', async ({
  app,
  office,
  page,
}) => {
  const picture = button(app, '图片').locator('img')
  await page.route('**/store/**', (route) => route.abort())
  await openChat(app, 'manager', chats.order3)
  await expect(picture).toHaveCount(0)
  await app.settle()
  await page.unroute('**/store/**')
  // With the route lifted, the new connection after the drop is what makes the chat fetch the
  // picture again; nobody taps it.
  await office.chat.drop('manager')
  await expect(picture).toHaveAttribute('src', /^blob:/)
  await expect.poll(() => page.evaluate(() => JSON.stringify(localStorage))).toContain('localPath')

  await app.seedStorage({})
  // Takes away the databases of the page one after another, each awaited through onsuccess, so
  // that the reopened chat has to fetch the picture anew.
  await page.evaluate(async () => {
    for (const { name = '' } of await indexedDB.databases())
      await new Promise((resolve) => (indexedDB.deleteDatabase(name).onsuccess = resolve))
  })
  await app.open(`${CHAT}?chatId=${chats.order3}`)
  await expect(picture).toHaveAttribute('src', /^blob:/)
  expect(await findBarriers(page)).toEqual([])
})

test('leaving a chat while it waits for the socket leaves it unread', async ({ app, office }) => {
  await office.chat.cutOff('driver')
  await app.openAs('driver', '/pages/order/orderDetail?id=3')
  await buttonWith(app, '群聊').click()
  await app.expectRoute(CHAT)
  await button(app, '返回').click()
  await app.expectRoute('/pages/order/orderDetail')

  await office.chat.restore()
  await office.chat.expectSockets('driver')
  // Taken after the socket is back but before the chat is opened again, so a read mark left over
  // from the abandoned visit would be in it. The second visit then sends exactly one.
  const beforeOpening = app.calls(`POST /im/conversations/${chats.order3}/*`)
  await buttonWith(app, '群聊').click()
  await app.expectRoute(CHAT)
  await expect(app.screen.getByRole('heading')).toContainText(orderNumber(3))
  await expect(bubble(app)).toContainText('需要的，谢谢')
  expect(beforeOpening).toEqual([])
  await expect.poll(() => app.calls(`POST /im/conversations/${chats.order3}/read`).length).toBe(1)

  await button(app, '查看详情').click()
  await app.expectRoute('/pages/order/orderDetail')
})

test('a tapped push opens its group', async ({ app }) => {
  const payload = { type: 'im_message', conversationId: chats.dispatch, conversationType: 2 }
  await app.signIn('manager')
  // Stored before the page is opened: the app finds the waiting push at its start and goes to the
  // chat instead of staying on the page asked for.
  await app.seedStorage({ app_push_pending_payload_v1_guest: { payload, ts: Date.now() } })
  await app.open('/pages/mine/index')
  await app.expectRoute(CHAT)
  await expect(app.screen.getByRole('heading')).toHaveText('成田 配車チーム')
  await expect(bubble(app)).toContainText('#250')
  await expect(button(app, '群聊管理')).toBeVisible()
})

test('a support chat is handed to a colleague', async ({ app, secondApp }) => {
  const { admin, manager } = demoAccounts
  const TRANSFER = `POST /im/support/${chats.support}/transfer`
  await openChat(app, 'manager', chats.support)
  await app.fail('GET /im/contacts', 'abort', { times: 1 })
  await button(app, '转接人员').click()
  await app.expectToast('加载客服列表失败')

  await button(app, '转接人员').click()
  const sheet = dialog(app, '转接人员')
  await expect(sheet).toContainText(admin.nickname)
  // The manager is the one handing over and must not be offered as a target.
  await expect(sheet).not.toContainText(manager.nickname)
  await sheet.getByRole('searchbox').fill('没有这个人')
  await expect(sheet).toContainText('未找到匹配人员')
  await sheet.getByRole('searchbox').fill(admin.nickname)

  // The refusal comes as a normal answer with a code, and its own msg is shown. The sheet stays
  // open, so the same colleague can be tapped again.
  await app.fail(TRANSFER, { body: { code: 1, msg: '对方不在线' } }, { times: 1 })
  await buttonWith(sheet, admin.nickname).click()
  await app.expectToast('对方不在线')
  const reply = await app.hold(TRANSFER)
  await buttonWith(sheet, admin.nickname).click()
  await reply.arrived
  await sheet.press('Escape')
  // Passes only while the button exists, so it shows both that Escape has not closed the sheet
  // during the transfer and that a second tap is blocked.
  await expect(buttonWith(sheet, admin.nickname)).toBeDisabled()
  reply.release()
  await app.expectToast('转接成功')
  expect((await app.lastCall(TRANSFER)).query).toEqual({ targetStaffUserId: String(admin.id) })

  await openChat(secondApp, 'admin', chats.support)
  await expect(messageRows(secondApp).last()).toContainText(`会话已转接给${admin.nickname}`)
})
