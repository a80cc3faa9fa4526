/*
 * Tests of the conversation list: its rows, unread counts and badges, filters, paging, sort rules
 * and the queue of waiting customers. Many run two phones, `app` and `secondApp`, against one
 * server, while `office` acts for other users. Sockets are awaited before messages that should
 * arrive by push. To test a race, a call is held, something else happens, and the reply is
 * released; the order of these steps is the point of such a test.
 */
import type { Locator } from '@playwright/test'
import { demoAccounts } from '../sandbox/core/staff.ts'
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import { bubble, CHAT, composerField, messageRows, openChat, sendText } from './support/chatSteps.ts'
import {
  chatRows,
  CONVERSATION_LIST,
  expectBadge,
  filterBy,
  swipeTo,
  waitingCustomers,
} from './support/conversations.ts'
import { expect, test } from './support/index.ts'
import { submitLogin } from './support/login.ts'
import {
  answerDialog,
  button,
  buttonWith,
  dialog,
  frames,
  pullDown,
  scrollToEnd,
  tap,
} from './support/screen.ts'

const LIST_CALL = 'GET /im/conversations'
const DISPATCH = '成田 配車チーム'
/** The customers in the support queue count on the tab's badge too. */
const WAITING = 2

const navigation = (app: App) => app.screen.getByRole('navigation')
const unreadOf = (row: Locator) => row.locator('[data-unread]')

async function search(app: App, keyword: string) {
  await app.screen.getByRole('searchbox').fill(keyword)
  await app.page.keyboard.press('Enter')
}

async function drag(handle: Locator, right: number, down: number) {
  const { mouse } = handle.page()
  // Hovering scrolls the handle into view, so its box is read afterwards. The offsets count from
  // its centre: a handle 40 px wide at x = 10, dragged right by 100, is dropped at x = 130.
  await handle.hover()
  const box = await handle.boundingBox()
  if (!box) throw new Error('The handle is not on screen')
  await mouse.down()
  await mouse.move(box.x + box.width / 2 + right, box.y + box.height / 2 + down, { steps: 4 })
  await mouse.up()
}

test("a message raises the other's row, tab badge and app badge", async ({
  app,
  secondApp,
  office,
  page,
}) => {
  await office.setRights('driver2', { permissions: ['system:message:menu'] })
  // The page cannot read back an app badge, so the count is written to an attribute of the html
  // element instead. An init script runs before the page's own scripts, so the app finds the
  // replacement from the start.
  await page.addInitScript(() => {
    navigator.setAppBadge = async (count) => void (document.documentElement.dataset.badge = String(count))
  })
  await Promise.all([app.openAs('driver2', CONVERSATION_LIST), secondApp.openAs('driver', CONVERSATION_LIST)])
  await Promise.all([office.chat.expectSockets('driver2'), office.chat.expectSockets('driver')])
  await expect(chatRows(app).first()).toContainText(DISPATCH)
  await expectBadge(app, WAITING)

  // The markup must appear as plain text and the bracketed code as one image.
  await office.chat.send('driver', chats.driverAndDriver2, '<b>到了</b>[qx_smile]')
  const row = chatRows(app).first()
  await expect(row).toContainText('<b>到了</b>')
  await expect(row.getByRole('img')).toHaveCount(1)
  await expect(unreadOf(row)).toHaveText('1')
  await expectBadge(app, WAITING + 1)
  await expect(page.locator('html')).toHaveAttribute('data-badge', `${WAITING + 1}`)
  await expect(chatRows(secondApp, '<b>到了')).toBeVisible()
  await expect(unreadOf(chatRows(secondApp, '<b>到了'))).toHaveCount(0)

  const extraData = JSON.stringify({ mentions: [{ userId: demoAccounts.driver2.id }] })
  await office.chat.send('manager', chats.dispatch, '请回电', { extraData })
  await office.chat.send('driver', chats.driverAndDriver2, '在门口')
  // The later message lands in second place: an unread mention keeps its chat above more recent
  // ones.
  await expect(chatRows(app).nth(1)).toContainText('在门口')
  await expect(row).toContainText('[@我] 请回电')

  const [newGroup = 0] = await office.chat.seedGroups(['driver', 'driver2'])
  await office.chat.send('driver', newGroup, '新的群')
  await expect(unreadOf(chatRows(app, '新的群'))).toHaveText('1')
  // Four messages have come in since the start: two in the private chat, one mention and one in
  // the new group.
  await expectBadge(app, WAITING + 4)
})

test('what was seen in a chat is read in the list, however short the chat and quick the return', async ({
  app,
  office,
}) => {
  const [group = 0] = await office.chat.seedGroups(['driver3', 'manager'])
  const expectMarks = (count: number) =>
    expect.poll(() => app.calls(`POST /im/conversations/${group}/read`).length).toBe(count)
  await app.openAs('driver3', CONVERSATION_LIST)
  await office.chat.expectSockets('driver3')
  // The first report is lost and still counts as a call. No toast may tell the user about it,
  // which the last line checks.
  await app.fail('POST /im/conversations/*/read', 'abort', { times: 1 })
  await tap(app, /^群聊 1 /)
  await expect(bubble(app)).toHaveText('消息 1')
  await expectMarks(1)

  await office.chat.send('manager', group, '看到了')
  await expect(bubble(app)).toHaveText('看到了')
  // The app goes into the background as soon as the message is on screen, and its report must
  // still go out.
  await app.hide()
  await expectMarks(2)
  await office.chat.send('manager', group, '回来才看到')
  await expect(bubble(app)).toHaveText('回来才看到')
  // This message came while the app was hidden. Going back right after the return must not lose
  // its report, or the row would still show it as unread.
  await app.show()
  await button(app, '返回').click()
  await expectMarks(3)
  await expect(unreadOf(chatRows(app, '回来才看到'))).toHaveCount(0)
  await app.expectNoToast()
})

test('what is read and answered on one device is read on the other', async ({
  app,
  secondApp,
  office,
  page,
}) => {
  await page.addInitScript(() => {
    navigator.setAppBadge = async (count) => void (document.documentElement.dataset.badge = String(count))
  })
  await Promise.all([
    app.openAs('driver2', CONVERSATION_LIST),
    openChat(secondApp, 'driver2', chats.dispatch),
  ])
  // Both devices belong to the same user, so two sockets are awaited. With just one connected, the
  // other might miss the push.
  await office.chat.expectSockets('driver2', 2)
  await app.finishLaunch()
  const extraData = JSON.stringify({ mentions: [{ userId: demoAccounts.driver2.id }] })
  await office.chat.send('manager', chats.dispatch, '请回电', { extraData })
  const row = chatRows(app, DISPATCH)
  await expect(row).toContainText('[@我] 请回电')
  await expectBadge(app, WAITING + 1)

  await expect(bubble(secondApp)).toHaveText('请回电')
  // The answer is sent on the second device; the first must then drop the unread count, the
  // mention mark and its share of both badges.
  await sendText(secondApp, '马上')
  await expect(row).toContainText('马上')
  await expect(unreadOf(row)).toHaveCount(0)
  await expect(row).not.toContainText('@我')
  await expectBadge(app, WAITING)
  await expect(page.locator('html')).toHaveAttribute('data-badge', `${WAITING}`)
})

test('messages count as read once they have loaded, not before', async ({ app, secondApp, office }) => {
  const [group = 0] = await office.chat.seedGroups(['driver3', 'manager'])
  await openChat(secondApp, 'manager', group)
  await sendText(secondApp, '看得到吗')
  // The failure is set up before the chat is opened, so that its very first load is hit.
  const mend = await app.fail(`GET /im/conversations/${group}/messages`, { status: 500 })
  await app.openAs('driver3', `${CHAT}?chatId=${group}`)
  const retry = button(app, '重试')
  await retry.waitFor()
  await composerField(app).click()
  // The absence of a call proves something only once the app has come to rest. The click into the
  // composer makes sure that using a chat with no messages loaded does not count as reading.
  await app.settle()
  expect(app.calls('POST /im/conversations/*/read')).toEqual([])
  await expect(messageRows(secondApp).last()).toContainText('已发送')
  mend()
  await retry.click()
  await expect(messageRows(secondApp).last()).toContainText('已读')
})

test("a chat and its row say of yesterday's message that it is, when the app comes back the next day", async ({
  app,
  office,
  page,
}) => {
  await page.clock.install()
  await office.chat.seedGroups(['driver3', 'manager'])
  const sentAt = Date.now()
  await app.openAs('driver3', CONVERSATION_LIST)
  await tap(app, '群聊 1')
  await expect(bubble(app)).toHaveText('消息 1')

  await app.hide()
  // The clock jumps a day while the app is hidden, and setting the system time fires no timers.
  // The labels therefore have to be renewed when the app returns.
  await page.clock.setSystemTime(sentAt + 24 * 3_600_000)
  await app.show()
  await expect(messageRows(app)).toContainText(/^昨天 \d\d:\d\d/)
  // The list lies beneath the chat as the first frame, and its row must have changed as well.
  await expect(frames(app).first().locator('li', { hasText: '消息 1' })).toContainText(/昨天 \d\d:\d\d/)
})

test('rows are marked, pinned and hidden, and stay as they were when the server fails', async ({
  app,
  office,
}) => {
  await office.setRights('driver', { permissions: ['system:message:menu'] })
  await app.openAs('driver', CONVERSATION_LIST)
  await app.finishLaunch()
  const [dispatch, swap] = [chatRows(app, DISPATCH), chatRows(app, '没问题')]
  await expectBadge(app, WAITING + 4)

  await swipeTo(dispatch, '已读')
  await app.expectToast('已读')
  // The chat held two unread messages, so the badge falls from 6 to 4. Marking it unread adds 1
  // instead of restoring the two, which makes 5.
  await expectBadge(app, WAITING + 2)
  await swipeTo(dispatch, '未读')
  await expect(unreadOf(dispatch)).toHaveText('1')
  await expectBadge(app, WAITING + 3)

  await app.fail('PUT /im/conversations/*/pin', 'abort', { times: 1 })
  await swipeTo(swap, '置顶')
  await app.expectToast('操作失败')
  // The pin failed, so the row stays last; the second attempt moves it to the top.
  await expect(chatRows(app).last()).toContainText('没问题')
  await swipeTo(swap, '置顶')
  await app.expectToast('已置顶')
  await expect(chatRows(app).first()).toContainText('没问题')

  await app.fail('DELETE /im/conversations/*/hide', 'abort', { times: 1 })
  // The failure applies once: the first round must leave the row in place, so that the second can
  // swipe it again.
  for (const toast of ['隐藏失败', '已隐藏']) {
    await swipeTo(dispatch, '隐藏')
    await answerDialog(app, '确定')
    await app.expectToast(toast)
  }
  await expect(dispatch).toHaveCount(0)

  // Opening the list anew shows that the pin and the hiding outlast the current screen.
  await app.open(CONVERSATION_LIST)
  await expect(chatRows(app).first()).toContainText('没问题')
  await expect(dispatch).toHaveCount(0)
})

test('filters work on the loaded rows and the folded groups; the server searches', async ({ app }) => {
  await app.openAs('driver', CONVERSATION_LIST)
  await app.finishLaunch()
  const folded = buttonWith(app, '折叠群聊')
  await expect(folded).toContainText('共 1 个群聊')
  await folded.click()
  await expect(unreadOf(buttonWith(dialog(app), '全社お知らせ'))).toHaveText('2')
  await answerDialog(app, '关闭')

  await filterBy(app, '外部群聊')
  await expect(chatRows(app)).toHaveCount(1)
  await expect(folded).toHaveCount(0)
  await filterBy(app, '未读')
  await expect(chatRows(app)).toHaveCount(2)
  await expect(buttonWith(app.screen.locator('header'), '未读')).toContainText('3')

  await search(app, ' 配車 ')
  await expect(chatRows(app)).toHaveText([new RegExp(DISPATCH)])
  // The keyword is sent without its surrounding spaces, and a search starts at page 1.
  expect((await app.lastCall(LIST_CALL)).query).toMatchObject({ pageNum: '1', keyword: '配車' })
  await search(app, '没有这个')
  await expect(app.screen).toContainText('未找到匹配的会话')
  await tap(app, '清除')
  // Clearing the keyword brings back the two rows of the unread filter, which is still set.
  await expect(chatRows(app)).toHaveCount(2)
})

test('a failed page is asked for again, and a search waits for the page on its way', async ({
  app,
  office,
}) => {
  await office.chat.seedGroups(['driver3', 'manager'], { count: 120 })
  await app.openAs('driver3', CONVERSATION_LIST)
  await expect(chatRows(app)).toHaveCount(100)
  await app.finishLaunch()

  const mend = await app.fail(LIST_CALL, 'abort')
  await scrollToEnd(app)
  await app.expectToast('加载失败')
  mend()
  const secondPage = await app.hold(LIST_CALL)
  // The list already rests at its end, so it is scrolled up and down again to trigger another
  // load. That load must ask for page 2, since the failed attempt does not count.
  await chatRows(app).first().scrollIntoViewIfNeeded()
  await chatRows(app).first().hover()
  await scrollToEnd(app)
  await expect(app.screen.getByRole('status')).toHaveText('加载中...')
  await secondPage.arrived
  expect((await app.lastCall(LIST_CALL)).query.pageNum).toBe('2')

  await search(app, '群聊 12')
  // This hold is set after the search was entered but before page 2 is released, so it catches the
  // search's own call. The full list of 121 rows, 120 seeded and one more, can then be seen before
  // the results replace it.
  const found = await app.hold(LIST_CALL)
  secondPage.release()
  await expect(chatRows(app)).toHaveCount(121)
  found.release()
  // Of the names 群聊 1 to 群聊 120, the keyword fits 群聊 12 and 群聊 120.
  await expect(chatRows(app)).toHaveCount(2)
})

test('a message keeps the view where it is, and a reply read before it does not take it back', async ({
  app,
  office,
}) => {
  const groups = await office.chat.seedGroups(['driver3', 'manager'], { count: 40 })
  await app.openAs('driver3', CONVERSATION_LIST)
  await office.chat.expectSockets('driver3')
  await expect(chatRows(app)).toHaveCount(41)
  await app.finishLaunch()
  // This refresh is asked for before the message is sent, so its reply does not know the message.
  // Released later, it must not undo the new row or its unread count.
  const stale = await app.hold(LIST_CALL)
  await pullDown(app)
  await stale.arrived

  const scroller = app.screen.getByRole('main')
  await scroller.evaluate((element) => element.scrollTo(0, 900))
  await office.chat.send('manager', groups[0] ?? 0, '刚到的消息')
  await expect(chatRows(app).first()).toContainText('刚到的消息')
  stale.release()
  // Once the loading line is gone, the old reply has been dealt with and the checks below mean
  // something.
  await expect(app.screen.getByRole('status').filter({ hasText: '加载中...' })).toHaveCount(0)
  await expect(unreadOf(chatRows(app).first())).toHaveText('1')
  // A row has moved to the top above the visible part, yet the offset must be exactly what it was.
  expect(await scroller.evaluate((element) => element.scrollTop)).toBe(900)
})

test("a message that moves the rows under a resting finger opens nobody else's chat", async ({
  app,
  office,
}) => {
  await app.openAs('manager', CONVERSATION_LIST)
  await app.finishLaunch()
  const row = chatRows(app, demoAccounts.driver.nickname)
  const { x = 0, y = 0 } = (await row.boundingBox()) ?? {}
  // A normal tap presses and lifts in one go. Through the DevTools protocol the two can be sent
  // apart, with the rows moving in between.
  const finger = await app.page.context().newCDPSession(app.page)
  const touchPoints = [{ x: x + 100, y: y + 30 }]
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
  await office.chat.send('admin', chats.adminAndManager, '辛苦了')
  // The row has moved down, so the finger now rests on a different one. Lifting it there must open
  // nothing.
  await expect.poll(async () => (await row.boundingBox())?.y).toBeGreaterThan(y)
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await row.tap()
  await app.expectRoute(CHAT)
  // The list and one chat make two frames; a third would mean that lifting the finger had opened a
  // chat too.
  await expect(frames(app)).toHaveCount(2)
  await expect(app.screen.getByRole('heading', { level: 1 })).toContainText(demoAccounts.driver.nickname)
})

test("the sort rules and the button's place are the user's own, and outlast a restart", async ({ app }) => {
  await app.openAs('manager', CONVERSATION_LIST)
  const sortButton = button(app, '排序规则')
  const rules = dialog(app, '排序规则').getByRole('listitem')
  // Rows with a mention are left out, so that the sort rules are judged by the first row without
  // one.
  const firstUnmentioned = chatRows(app).filter({ hasNotText: '[@我]' }).first()
  await expect(firstUnmentioned).not.toContainText('待取车')

  await sortButton.click()
  // The third rule is dragged far enough up to become the first.
  await drag(rules.nth(2).getByText('≡'), 0, -400)
  await expect(rules.first()).toContainText('取车临近优先')
  await answerDialog(app, '完成')
  await expect(firstUnmentioned).toContainText('待取车')

  await drag(sortButton, -900, -200)
  // Letting go of the dragged button must not count as a click, which would open the rules. The
  // drag of 900 px to the left ends at x = 16.
  await expect(rules).toHaveCount(0)
  const place = await app.stored(`b_message_sort_fab_pos_v1_${demoAccounts.manager.id}`)
  expect(place).toMatchObject({ x: 16, customized: true })

  await app.open(CONVERSATION_LIST)
  await expect(firstUnmentioned).toContainText('待取车')
  const { x, y } = (await sortButton.boundingBox()) ?? {}
  expect(place).toMatchObject({ x, y })
  await sortButton.click()
  await answerDialog(app, '恢复默认')
  await button(dialog(app, '恢复默认'), '确定').click()
  await expect(rules.first()).toContainText('最新消息优先')
  // Restoring the defaults changes the open dialog, but cancelling discards that. The stored order
  // still has `pickupSoon` moved from third place to first, with the other three in their former
  // order.
  await button(dialog(app, '排序规则'), '取消').click()
  expect(await app.stored(`b_message_sort_rule_order_v1_${demoAccounts.manager.id}`)).toEqual({
    ruleOrder: ['pickupSoon', 'recent', 'urgent', 'returnSoon'],
  })
})

test('a support chat goes to the first who claims it', async ({ app, secondApp }) => {
  await Promise.all([app.openAs('driver', CONVERSATION_LIST), secondApp.openAs('driver2', CONVERSATION_LIST)])
  const claim = (phone: App) => button(waitingCustomers(phone).first(), '接入').click()
  await expect(waitingCustomers(secondApp)).toHaveText([/카시트/, /\[图片\]/])
  // From here on the second phone cannot renew its queue, so it goes on offering the customer whom
  // the first phone claims.
  const mend = await secondApp.fail('GET /im/support/queue', 'abort')

  const claiming = await app.hold('POST /im/support/*/claim')
  await claim(app)
  await claiming.arrived
  // A second claim is tapped while the first is under way. It must be ignored, as the single call
  // below shows.
  await button(waitingCustomers(app).last(), '接入').click()
  claiming.release()
  await app.expectToast('接入成功')
  expect(app.calls('POST /im/support/*/claim')).toHaveLength(1)
  await app.expectRoute('/pages/message/chat')
  // The ampersand ends the number, so that a longer id with the same first digits does not match.
  expect(app.page.url()).toContain(`chatId=${chats.waiting1}&`)
  await app.page.goBack()
  await expect(chatRows(app, '카시트')).not.toContainText('客服')
  await expect(waitingCustomers(app)).toHaveCount(1)

  await claim(secondApp)
  await secondApp.expectToast('该会话已被其他客服接入')
  await button(secondApp, '刷新').click()
  await secondApp.expectToast('加载待接入会话失败')
  mend()
  await tap(secondApp, '收起')
  await secondApp.open(CONVERSATION_LIST)
  // The queue was folded before the page was opened again and is still folded, with the one
  // remaining customer in its summary.
  await expect(secondApp.screen).toContainText('当前有 1 条待接入会话，展开后可直接接入')
})

test('an administrator for whom the support queue is not asked finds it closed, not failed', async ({
  app,
  office,
}) => {
  await office.setRights('admin', { permissions: [] })
  await office.patch('staff', demoAccounts.admin.id, { isDispatcher: '0' })
  await app.openAs('admin', CONVERSATION_LIST)
  const queue = app.screen.getByRole('region', { name: '待接入会话' })
  await expect(queue).toContainText('队列已关闭')
  await expect(queue).toContainText('暂无待接入会话')
  // The text about a closed queue has appeared by now, so the empty list of calls is not just a
  // matter of checking too early.
  expect(app.calls('GET /im/support/queue')).toEqual([])
})

test('a customer whose claim lost its reply is found in the list', async ({ app }) => {
  await app.openAs('driver', CONVERSATION_LIST)
  await app.finishLaunch()
  await app.fail('POST /im/support/*/claim', 'lose-reply', { times: 1 })
  const mend = await app.fail('GET /im/support/queue', 'abort')
  await button(waitingCustomers(app).filter({ hasText: '카시트' }), '接入').click()
  await app.expectToast(/./)
  // The claim took effect on the server, but the phone got no reply and cannot reload the queue,
  // so it still shows both customers.
  await expect(waitingCustomers(app)).toHaveCount(2)
  mend()
  await button(app, '刷新').click()
  await expect(waitingCustomers(app)).toHaveCount(1)
  await expect(chatRows(app, '카시트')).toBeVisible()
})

test('a claimed customer who has left the queue is listed, though the claim has no answer yet', async ({
  app,
}) => {
  await app.openAs('driver', CONVERSATION_LIST)
  await app.finishLaunch()
  const claiming = await app.hold('POST /im/support/*/claim')
  await button(waitingCustomers(app).filter({ hasText: '카시트' }), '接入').click()
  await claiming.arrived
  await button(app, '刷新').click()
  // The server has carried out the claim and just the reply is held back. The refreshed queue has
  // lost the customer, so the list has to show the chat or it would be nowhere.
  await expect(waitingCustomers(app)).toHaveCount(1)
  await expect(chatRows(app, '카시트')).toBeVisible()
})

test('a customer claimed on one device is listed on the other', async ({ app, secondApp }) => {
  await Promise.all([app.openAs('driver', CONVERSATION_LIST), secondApp.openAs('driver', CONVERSATION_LIST)])
  await button(waitingCustomers(secondApp).filter({ hasText: '카시트' }), '接入').click()
  await secondApp.expectToast('接入成功')
  // Refreshing the queue is enough to bring the chat claimed elsewhere into this phone's list.
  await button(app, '刷新').click()
  await expect(waitingCustomers(app)).toHaveCount(1)
  await expect(chatRows(app, '카시트')).toBeVisible()
})

test("after a logout the next user finds none of the last one's chats or reminders", async ({
  app,
  office,
}) => {
  await app.openAs('manager', CONVERSATION_LIST)
  await expect(chatRows(app, 'Of course')).toBeVisible()
  await expect(buttonWith(app, '紧急订单')).toHaveText(/[1-9]/)
  await app.finishLaunch()
  // One call of the manager's is held across the logout. The limit of one lets the calls of the
  // next user through.
  const late = await app.hold(LIST_CALL, { times: 1 })
  await pullDown(app)
  await late.arrived
  await tap(navigation(app), '我的')
  await tap(app, '退出登录')
  await answerDialog(app, '确定')
  await app.expectRoute('/pages/login')

  // With reminders and list failing, the next user gets no data that could hide leftovers: dashes
  // must replace the manager's numbers.
  await app.fail('GET */reminder/*', 'abort')
  const mend = await app.fail(LIST_CALL, 'abort')
  await submitLogin(app, office.credentials('admin'))
  await tap(navigation(app), '消息')
  // The manager's reply arrives when the admin's list is already open, and must not fill it.
  late.release()
  await app.expectToast('加载失败')
  await expect(chatRows(app)).toHaveCount(0)
  await expect(buttonWith(app, '紧急订单')).toHaveText(/紧急订单\s*--/)
  await expectBadge(app, WAITING)

  mend()
  await button(app, '重试').click()
  await expect(chatRows(app, DISPATCH)).toBeVisible()
  await expect(chatRows(app, 'Of course')).toHaveCount(0)
})
