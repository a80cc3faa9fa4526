import { demoAccounts } from '../sandbox/core/staff.ts'
import type { Message } from '../sandbox/im/records.ts'
import { chats } from './support/chat.ts'
import {
  bubble,
  CHAT,
  chooseFromMenu,
  composerField,
  distanceToEnd,
  messageList,
  messageRows,
  openChat,
  scrollMessages,
} from './support/chatSteps.ts'
import { CONVERSATION_LIST } from './support/conversations.ts'
import { expect, test } from './support/index.ts'
import { button, dialog, inputMethod, tap } from './support/screen.ts'

const { driver, driver2 } = demoAccounts

test('emoji go to the end, are deleted as one and travel as codes', async ({ app, office, page }) => {
  await openChat(app, 'manager', chats.managerAndDriver)
  const field = composerField(app)
  await field.fill('好的')
  await page.keyboard.press('Home')
  await button(app, '表情').click()
  await button(app, '微笑').click()
  await button(app, '表情 2/2').click()
  await button(app, '出发').click()
  await expect(field).toHaveValue('好的🙂😋')
  await expect.poll(() => distanceToEnd(app)).toBe(0)

  await field.press('End')
  await expect(button(app, '出发')).toBeHidden()
  await field.press('Backspace')
  await field.press('Home')
  await field.pressSequentially('[qx_ok]!')
  await expect(field).toHaveValue('😐!好的🙂')
  await button(app, '发送').click()
  await expect(messageRows(app).last()).toContainText('已发送')
  await expect(bubble(app).getByRole('img')).toHaveCount(2)
  expect((await office.rows<Message>('messages')).at(-1)?.content).toBe('[qx_ok]!好的[qx_smile]')
})

test('an input method composes undisturbed', async ({ app, page }) => {
  const detail = await app.hold(`GET /im/conversations/${chats.dispatch}`)
  await page.clock.install()
  await openChat(app, 'manager', chats.dispatch)
  const compose = await inputMethod(app)
  const field = composerField(app)
  await field.click()

  for (const text of ['[qx_ok]', '[qx_ok]@', '[qx_ok]@りょ']) {
    await compose(text)
    await expect(field).toHaveValue(text)
  }
  // The chat proves to be a group, whose members the "@" would offer.
  detail.release()
  await expect(button(app, '群聊管理')).toBeVisible()
  await page.clock.fastForward(1000)
  await field.dispatchEvent('keydown', { key: 'Enter', isComposing: true })
  await page.keyboard.insertText('了解')
  await expect(field).toHaveValue('了解')

  // Korean is still composing its last syllable when the user sends.
  await compose('요')
  await button(app, '发送').click()
  await expect(bubble(app)).toHaveText('了解요')
  await expect(field).toHaveValue('')
  await expect(field).toBeFocused()
  await expect(dialog(app)).toBeHidden()
})

test('members are mentioned from a sheet, and a backspace takes a whole name', async ({
  app,
  secondApp,
  office,
}) => {
  const [chatId = 0] = await office.chat.seedGroups(['manager', 'driver', 'driver2'])
  await openChat(secondApp, 'driver', chatId)
  // Only its detail says that this is a group.
  const detail = await app.hold(`GET /im/conversations/${chatId}`)
  await openChat(app, 'manager', chatId)
  const field = composerField(app)
  await field.fill('请看 @')
  detail.release()
  const sheet = dialog(app, '选择提醒的人')
  await expect(sheet.getByRole('checkbox')).toContainText(['全体人员', driver.nickname, driver2.nickname])
  for (const name of ['全体人员', driver.nickname, driver2.nickname])
    await sheet.getByRole('checkbox', { name }).click()
  await button(sheet, '完成(2)').click()
  await expect(field).toHaveValue(`请看 @${driver.nickname} @${driver2.nickname} `)

  await field.press('End')
  await field.press('Backspace')
  await expect(field).toHaveValue(`请看 @${driver.nickname} `)
  await button(app, '发送').click()
  await secondApp.lastCall(`POST /im/conversations/${chatId}/mentions/read`)
  await expect(button(secondApp, '@我')).toBeHidden()
  const { extraData } = (await office.rows<Message>('messages')).at(-1) ?? {}
  expect(JSON.parse(extraData ?? '')).toEqual({
    mentions: [{ userId: driver.id, userName: driver.nickname, memberType: 1 }],
  })
})

test('what was being written is still there after the chat was left by mistake', async ({ app, office }) => {
  const [chatId = 0] = await office.chat.seedGroups(['manager', 'driver'])
  await app.openAs('manager', CONVERSATION_LIST)
  await tap(app, /^群聊 1 /)
  const field = composerField(app)
  await field.fill('请看 @')
  const sheet = dialog(app, '选择提醒的人')
  await sheet.getByRole('checkbox', { name: driver.nickname }).click()
  await button(sheet, '完成(1)').click()
  await field.press('End')
  await field.pressSequentially('钥匙在')
  await app.page.goBack()
  await app.expectRoute(CONVERSATION_LIST)

  await tap(app, /^群聊 1 /)
  await expect(field).toHaveValue(`请看 @${driver.nickname} 钥匙在`)
  await button(app, '发送').click()
  await expect(messageRows(app).last()).toContainText('已发送')
  const { conversationId, extraData } = (await office.rows<Message>('messages')).at(-1) ?? {}
  expect([conversationId, extraData]).toEqual([chatId, expect.stringContaining(driver.nickname)])
  await app.page.goBack()
  await tap(app, /^群聊 1 /)
  await expect(messageRows(app)).toHaveCount(2)
  await expect(field).toHaveValue('')
})

test('an answer keeps its quote while its chat is left, and is on every page of the chat until sent', async ({
  app,
}) => {
  await app.openAs('driver', '/pages/order/orderDetail?id=3')
  await tap(app, '群聊')
  const field = composerField(app)
  await chooseFromMenu(app, bubble(app), '引用')
  await field.fill('马上到')
  await app.page.goBack()
  await tap(app, '群聊')
  await expect(field).toHaveValue('马上到')
  await expect(button(app, '取消引用')).toBeVisible()
  await button(app, '发送').click()
  await expect(bubble(app)).toContainText('马上到')

  await tap(app, '查看详情')
  await app.expectRoute('/pages/order/orderDetail')
  await tap(app, '群聊')
  await expect(bubble(app)).toContainText('马上到')
  await expect(field).toHaveValue('')
  await field.fill('钥匙在前台')
  await app.page.goBack()
  await app.page.goBack()
  await app.expectRoute(CHAT)
  await expect(field).toHaveValue('钥匙在前台')
})

test('a mention that came during a glance away is seen on coming back', async ({ app, office }) => {
  const [chatId = 0] = await office.chat.seedGroups(['manager', 'driver'])
  await openChat(app, 'driver', chatId)
  await app.lastCall(`GET /im/conversations/${chatId}/mentions/pending`)
  await app.hide()
  const mentions = [{ userId: driver.id, userName: driver.nickname, memberType: 1 }]
  await office.chat.send('manager', chatId, `@${driver.nickname}`, {
    extraData: JSON.stringify({ mentions }),
  })
  await expect(bubble(app)).toHaveText(`@${driver.nickname}`)
  await app.show()
  await app.lastCall(`POST /im/conversations/${chatId}/mentions/read`)
  await expect(button(app, '@我')).toBeHidden()
})

test('a mention that was seen on another phone calls no more on this one', async ({
  app,
  secondApp,
  office,
}) => {
  const [chatId = 0] = await office.chat.seedGroups(['manager', 'driver'], { messages: 60 })
  await openChat(app, 'driver', chatId)
  await scrollMessages(app, 'top')
  await office.chat.send('manager', chatId, '看这里', {
    extraData: JSON.stringify({ mentions: [{ userId: driver.id }] }),
  })
  await expect(button(app, '@我')).toBeVisible()
  await app.hide()
  await openChat(secondApp, 'driver', chatId)
  await secondApp.lastCall(`POST /im/conversations/${chatId}/mentions/read`)
  await expect(button(secondApp, '@我')).toBeHidden()
  await app.show()
  await expect(button(app, '@我')).toBeHidden()
})

test('one panel is open at a time, and a tap on the list closes it', async ({ app }) => {
  await openChat(app, 'admin', chats.adminAndManager)
  await composerField(app).fill('  ')
  await button(app, '表情').click()
  await button(app, '更多').click()
  await expect(button(app, '微笑')).toBeHidden()
  await expect(button(app, '相册')).toBeVisible()
  await messageList(app).click({ position: { x: 4, y: 40 } })
  await expect(button(app, '相册')).toBeHidden()
})

test('Enter makes a new line, and a long text keeps its last line in sight', async ({ app }) => {
  await openChat(app, 'admin', chats.adminAndManager)
  const text = '一\n二\n三\n四\n五\n六\n七'
  await composerField(app).pressSequentially(text)
  await expect(composerField(app)).toHaveValue(text)
  const frame = app.screen.locator('.composer-field')
  await expect
    .poll(() => frame.evaluate((box) => box.scrollHeight - box.scrollTop - box.clientHeight))
    .toBeLessThan(2)
  expect(await composerField(app).evaluate((field) => field.scrollTop)).toBe(0)
  await expect.poll(() => distanceToEnd(app)).toBe(0)
})
