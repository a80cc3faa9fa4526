/*
 * Tests of the staff directory: searching it, opening a private chat from it, and its behaviour
 * when calls fail. Tapping a contact first looks for an existing conversation and creates one if
 * there is none, so the tests count the create calls. Each test starts with the driver on the
 * directory page.
 */
import { demoAccounts } from '../sandbox/core/staff.ts'
import { chats } from './support/chat.ts'
import { CHAT, sendText } from './support/chatSteps.ts'
import { chatRows, CONVERSATION_LIST, expectBadge, messageTab } from './support/conversations.ts'
import { expect, test } from './support/index.ts'
import { buttonWith, tap } from './support/screen.ts'

const { driver, driver3 } = demoAccounts
const CONTACTS = '/pages/contacts/index'
const CREATE = 'POST /im/conversations/private'

test.beforeEach(({ app }) => app.openAs('driver', CONTACTS))

test('a contact opens a private chat, which is created only once', async ({ app, secondApp, office }) => {
  await secondApp.openAs('driver3', CONVERSATION_LIST)
  // The colleague's socket must be up before the message is sent, so that the new chat can reach
  // the open list by push.
  await office.chat.expectSockets('driver3')
  const letters = app.screen.getByRole('heading', { level: 2 })
  await expect(letters).toHaveText(['K', 'S', 'T', 'W', 'Y'])
  await app.screen.getByRole('searchbox').fill('没有')
  await expect(app.screen.getByText('未找到匹配的员工')).toBeVisible()
  await app.screen.getByRole('searchbox').fill('ドライバー')
  await expect(letters).toHaveText(['K', 'T', 'W'])

  await tap(app, driver3.nickname)
  await app.expectRoute(CHAT)
  await expect(app.screen.getByRole('heading', { level: 1 })).toHaveText(driver3.nickname)
  await sendText(app, '明天见')
  await expect(chatRows(secondApp, driver.nickname)).toContainText('明天见')

  await app.page.goBack()
  await app.expectRoute(CONTACTS)
  await tap(app, driver3.nickname)
  await expect(app.screen.getByRole('log')).toContainText('明天见')
  // Two taps on the same contact, one creation: the second tap found the chat made by the first.
  expect(app.calls(CREATE).map(({ body }) => body)).toEqual([{ targetUserId: driver3.id }])
})

test('a failed or refused lookup creates nothing, and a failed reload keeps the directory', async ({
  app,
}) => {
  for (const fault of ['abort', { status: 403 }] as const) {
    await app.fail('GET /im/conversations/private/*', fault, { times: 1 })
    await tap(app, driver3.nickname)
    await app.expectToast('发起聊天失败')
  }
  // A failed lookup does not prove that there is no chat, so neither a lost connection nor a 403
  // may lead to a creation.
  expect(app.calls(CREATE)).toEqual([])

  await app.fail('GET /im/contacts', 'abort')
  // Coming back to the foreground reloads the directory. The reload fails, and the names already
  // shown must stay.
  await app.hide()
  await app.show()
  await app.expectToast('加载失败')
  await expect(buttonWith(app, driver3.nickname)).toBeVisible()
})

test('a chat opened from here takes its unread off the badge, and reads a reply that scrolls nothing', async ({
  app,
  office,
}) => {
  const READ = `POST /im/conversations/${chats.driverAndDriver2}/read`
  await office.call('driver', `POST /im/conversations/${chats.driverAndDriver2}/unread`)
  // The directory was opened before the chat was marked unread, so it is opened again to start
  // from the new count.
  await app.open(CONTACTS)
  await app.finishLaunch()
  // Keeps just the digits of the tab's text; a tab without a badge would give 0.
  const count = Number((await messageTab(app).innerText()).replace(/\D/g, ''))

  await tap(app, demoAccounts.driver2.nickname)
  await app.lastCall(READ)
  await office.chat.send('driver2', chats.driverAndDriver2, '谢谢')
  // The second report belongs to the reply. Without it, the reply would count as unread and the
  // badge would not end one lower.
  await expect.poll(() => app.calls(READ).length).toBe(2)
  await app.page.goBack()
  await expectBadge(app, count - 1)
})
