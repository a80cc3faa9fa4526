/*
 * Plays a driver's reminders and a manager's schedule through the pages, and checks the requests
 * behind them as well as the screen. `app.fail` and `app.hold` have to be set up before the tap or
 * launch whose request they catch; `release` lets a held reply go, and `calls` and `lastCall` tell
 * afterwards what was sent. The counts of cards rest on the data that exists before a test, so a
 * change to that data shows up here.
 */
import { demoAccounts } from '../sandbox/core/staff.ts'
import { dayText } from '../sandbox/core/time.ts'
import { input } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'
import { answerDialog, button, buttonWith, cards, tab } from './support/screen.ts'

const REMINDER_LIST = '/pages/message/reminder-list'
const SCHEDULE_LIST = '/pages/message/schedule-list'
const FETCH_REMINDERS = 'GET /admin/reminder/list'
const MARK_READ = 'POST /admin/reminder/markAllAsRead'

test('a new reminder raises the banner, and its list lowers the badge', async ({ app, office, page }) => {
  // Without the chats, the tab's badge counts reminders alone.
  await app.fail('GET /im/*', { status: 403 })
  await app.openAs('driver', '/pages/mine/index')
  const messagesTab = app.screen.getByRole('navigation').getByRole('button', { name: '消息' })
  await expect(messagesTab).toContainText('2')
  // A launch starts the poll twice, and each start takes the banner down.
  await app.finishLaunch()

  // The reminder is inserted while the app is hidden, so it is the return to the foreground that
  // has to find it.
  await app.hide()
  const userId = demoAccounts.driver.id
  await office.insert('reminders', [{ userId, orderDbId: 4, reminderType: 'urgent,time_change', isRead: 0 }])
  await app.show()
  await page.getByRole('button', { name: '有 1 个紧急单、1 个时间变更单待处理' }).click()
  await app.expectRoute(REMINDER_LIST)
  // Three cards without the insert, as the refresh test below counts them, and the new one makes
  // four.
  await expect(cards(app, '已读')).toHaveCount(4)
  await tab(app, '时间变更').click()
  await expect(cards(app)).toHaveCount(2)
  await button(cards(app).first(), '查看订单').click()
  await expect(page).toHaveURL(/orderDetail\?id=4$/)

  await page.goBack()
  await app.expectRoute(REMINDER_LIST)
  await page.goBack()
  // An exact match, unlike the check for '2' above: a number left on the tab would fail it.
  await expect(messagesTab).toHaveText('消息')
})

test('reminders that did not arrive are not marked read', async ({ app }) => {
  const mend = await app.fail(FETCH_REMINDERS, { status: 403 })
  await app.openAs('driver', REMINDER_LIST)
  await expect(app.screen.getByText('暂无权限')).toBeVisible()
  mend()

  await app.fail(FETCH_REMINDERS, 'abort')
  await button(app, '刷新').click()
  await app.expectToast('刷新失败')
  await expect(button(app, '重试')).toBeVisible()
  expect(app.calls(MARK_READ)).toEqual([])
})

test('a refresh whose second fetch fails is no success', async ({ app }) => {
  await app.openAs('driver', REMINDER_LIST)
  await expect(cards(app, '已读')).toHaveCount(3)
  // Holding the mark-as-read request stops the refresh between its two fetches. The first has
  // already succeeded, so the failure set up next hits the second alone.
  const mark = await app.hold(MARK_READ)
  await button(app, '刷新').click()
  await mark.arrived
  await app.fail(FETCH_REMINDERS, 'abort')
  mark.release()
  await app.expectToast('刷新失败')
})

test('a schedule is made, edited, completed and deleted', async ({ app }) => {
  await app.openAs('manager', SCHEDULE_LIST)
  await buttonWith(app, '新增').click()
  await button(app, '保存').click()
  await app.expectToast('请输入日程标题')
  await input(app, '标题').fill(' 洗車 ')
  // The double click must file one schedule: the list of bodies below has a single entry, with the
  // blanks around the title gone.
  await button(app, '保存').dblclick()
  await app.expectRoute(SCHEDULE_LIST)
  const startTime = expect.stringMatching(new RegExp(`^${dayText()} \\d\\d:\\d\\d:00$`))
  expect(app.calls('POST /admin/schedule').map(({ body }) => body)).toEqual([
    { id: null, title: '洗車', content: '', startTime, endTime: null, remindMinutes: -1, priority: 0 },
  ])

  await button(cards(app, '洗車'), '编辑').click()
  await app.screen.getByRole('radio', { name: '紧急' }).check()
  await button(app, '添加').click()
  await button(app, '保存').click()
  await expect(cards(app, '洗車')).toContainText('紧急')
  // `startTime` is a pattern and not a value, so the end has to fall on today in the same format
  // but need not equal the start.
  expect((await app.lastCall('PUT /admin/schedule')).body).toMatchObject({ priority: 2, endTime: startTime })

  await button(cards(app, '洗車'), '完成').click()
  await answerDialog(app, '确定')
  await expect(cards(app, '洗車')).toHaveCount(0)
  await tab(app, '已完成').click()
  await button(cards(app, '洗車'), '删除').click()
  await answerDialog(app, '确定')
  await app.expectToast('删除成功')
  await expect(cards(app)).toHaveText([/月次の棚卸し/])
})

test('the reply of a tab that was left is dropped, and an edit that did not load saves nothing', async ({
  app,
}) => {
  // With `times: 1` the first tab's request is held, while the next tab's goes through.
  const today = await app.hold('GET /admin/schedule/list', { times: 1 })
  await app.openAs('manager', SCHEDULE_LIST)
  await today.arrived
  await tab(app, '即将').click()
  await expect(cards(app)).toHaveCount(1)
  // The late reply arrives with the other tab open; the single 冬タイヤ card checked at the end shows
  // that it replaced nothing.
  today.release()

  await app.fail('GET /admin/schedule/7', { status: 403 })
  await button(cards(app, '冬タイヤ'), '编辑').click()
  await expect(button(app, '重试')).toBeVisible()
  await app.expectToast('加载失败')
  await button(app, '保存').click()
  await app.expectToast('加载失败')
  await button(app, '取消').click()
  await expect(cards(app)).toHaveText([/冬タイヤ/])
  expect([...app.calls('PUT /admin/schedule'), ...app.calls('POST /admin/schedule')]).toEqual([])
})
