/*
 * Manages group chats as owner, administrator and plain member, and checks that the change reaches
 * the chat, the conversation list and, where a second app is open, a colleague's screen. Tests
 * that go back start from the list and pass through the chat, so both lie in the history; the
 * others open the management page directly by its chat id. Refused or held calls show what stays
 * on screen while a change is pending or has failed.
 */
import { demoAccounts } from '../sandbox/core/staff.ts'
import { orderNumber } from '../sandbox/orders/seed.ts'
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import { CHAT, composerField, messageRows, openChat } from './support/chatSteps.ts'
import { chatRows, CONVERSATION_LIST } from './support/conversations.ts'
import { expect, test } from './support/index.ts'
import { answerDialog, button, confirm, dialog, pullDown, tap } from './support/screen.ts'

const { admin, manager, reviewer, driver, driver2 } = demoAccounts
const GROUP_MANAGE = '/pages/message/groupManage'
const TEAM = '成田 配車チーム'
const REFUSAL = { body: { code: 500, msg: '群聊已锁定' } }

const toggle = (app: App, name: string) => app.screen.getByRole('switch', { name })
const nameField = (app: App) => app.screen.getByRole('textbox', { name: '群聊名称' })
const title = (app: App) => app.screen.getByRole('heading', { level: 1 })
/**
 * Without a text the filter lets every member through, so the same helper serves for counting and
 * for finding one person.
 */
const members = (app: App, hasText?: string) =>
  dialog(app, '群成员').getByRole('listitem').filter({ hasText })

async function openGroup(app: App, chatId: number) {
  await app.openAs('manager', `${GROUP_MANAGE}?chatId=${chatId}`)
  // The button to leave appears once the group has been read, so later steps do not start on a
  // half-loaded page.
  await expect(button(app, '退出群聊')).toBeVisible()
}

async function manageFromList(app: App, name: string) {
  // Walks through the list and the chat instead of opening the address, so that going back leads
  // to each of them in turn.
  await chatRows(app, name).getByRole('button').first().click()
  await app.expectRoute(CHAT)
  await tap(app, '群聊管理')
  await app.expectRoute(GROUP_MANAGE)
}

test('a group is renamed and muted, and the chat and both lists follow', async ({
  app,
  secondApp,
  office,
}) => {
  await secondApp.openAs('driver', CONVERSATION_LIST)
  await expect(chatRows(secondApp, TEAM)).toBeVisible()
  await app.openAs('manager', CONVERSATION_LIST)
  await manageFromList(app, TEAM)
  await expect(title(app)).toHaveText(TEAM)

  await tap(app, '群聊名称')
  // The name is saved unchanged: the field closes, and the check for PUT calls below shows that
  // nothing was sent.
  await button(app, '保存').click()
  await expect(nameField(app)).toHaveCount(0)
  await tap(app, '群聊名称')
  await nameField(app).fill('  ')
  await nameField(app).press('Enter')
  await app.expectToast('群聊名称不能为空')
  expect(app.calls('PUT *')).toEqual([])

  // Contains markup and characters with a meaning in addresses; it has to appear literally in the
  // title, the chat and both lists.
  const name = '<b>早班</b> & 100%'
  await app.fail('PUT */name', REFUSAL, { times: 1 })
  await nameField(app).fill(` ${name} `)
  await button(app, '保存').click()
  await app.expectToast('群聊已锁定')
  await expect(nameField(app)).toHaveValue(` ${name} `)
  // Saves again without typing: the refused text is still in the field, spaces included.
  await button(app, '保存').click()
  await app.expectToast('群聊名称修改成功')
  await expect(title(app)).toHaveText(name)

  await toggle(app, '消息免打扰').click()
  await app.expectToast('已开启免打扰')
  await app.page.goBack()
  await app.expectRoute(CHAT)
  await expect(title(app)).toContainText(name)
  await app.page.goBack()
  await app.expectRoute(CONVERSATION_LIST)
  await office.chat.send('driver', chats.dispatch, '到了')
  await expect(chatRows(app, name)).toContainText('到了')
  // A muted group shows a dot in place of its count.
  await expect(chatRows(app, name).getByRole('img', { name: '未读' })).toBeVisible()

  await pullDown(secondApp)
  await expect(chatRows(secondApp, name)).toBeVisible()
  // The mute is the manager's own setting, so the driver's row for the same group has no dot.
  await expect(chatRows(secondApp, name).getByRole('img', { name: '未读' })).toHaveCount(0)
})

test('a double tap renames once, and a correction is neither held up nor wiped', async ({ app }) => {
  await openGroup(app, chats.dispatch)
  await tap(app, '群聊名称')
  const renaming = await app.hold('PUT */name')
  await nameField(app).fill('早班')
  await button(app, '保存').dblclick()
  await renaming.arrived
  // Added only after the first request has arrived, so the refusal strikes the correction and not
  // the rename that is still waiting.
  await app.fail('PUT */name', REFUSAL, { times: 1 })
  await nameField(app).fill('晚班')
  await button(app, '保存').click()
  await app.expectToast('群聊已锁定')
  renaming.release()
  await app.expectToast('群聊名称修改成功')
  // The late success of 早班 must not overwrite the text typed since.
  await expect(nameField(app)).toHaveValue('晚班')
  await button(app, '保存').click()
  await expect(title(app)).toHaveText('晚班')
  // One entry per save: the double tap gives a single 早班, then 晚班 is refused, then 晚班 is accepted.
  expect(app.calls('PUT */name').map(({ body }) => body.conversationName)).toEqual(['早班', '晚班', '晚班'])
})

test('a plain member mutes and leaves, and manages nothing', async ({ app }) => {
  await app.openAs('driver', CONVERSATION_LIST)
  await manageFromList(app, TEAM)
  await toggle(app, '消息免打扰').click()
  await app.expectToast('已开启免打扰')
  await expect(app.screen.getByRole('button', { name: /群聊名称|拉人进群/ })).toHaveCount(0)
  await button(app, '退出群聊').click()
  await confirm(app, '确认退出当前群聊？')
  await app.expectRoute(CONVERSATION_LIST)
  // A row has to be visible first; on a list still loading, the absence checked next would hold by
  // itself.
  await expect(chatRows(app).first()).toBeVisible()
  await expect(chatRows(app, TEAM)).toHaveCount(0)
})

test('the owner appoints an administrator, hands the group over and leaves', async ({ app, secondApp }) => {
  // Opened before anything changes, so that the notice about leaving has to arrive in a chat
  // already on screen.
  await openChat(secondApp, 'driver', chats.dispatch)
  await app.openAs('manager', CONVERSATION_LIST)
  await manageFromList(app, TEAM)
  await tap(app, '成员管理')
  await expect(members(app).first()).toContainText(manager.nickname)
  // The owner comes first and has no actions on his own entry.
  await expect(members(app).first().getByRole('button')).toHaveCount(0)

  await button(members(app, driver.nickname), '设管理').click()
  await confirm(app, `确认将 ${driver.nickname} 设为管理员？`)
  await app.expectToast('操作成功')
  await expect(members(app, driver.nickname)).toContainText('管理员')
  await button(members(app, reviewer.nickname), '取消管理').click()
  await confirm(app, `确认将 ${reviewer.nickname} 取消管理员？`)
  await expect(button(members(app, reviewer.nickname), '设管理')).toBeVisible()

  await button(members(app, admin.nickname), '转群主').click()
  await confirm(app, `确认将群主转让给 ${admin.nickname}？`)
  await app.expectToast('转让成功')
  await expect(members(app).first()).toContainText(admin.nickname)
  // After the transfer the manager is only an administrator: he can no longer act on the driver,
  // whom he made one too, and may only remove the reviewer, who is a plain member again.
  await expect(members(app, driver.nickname).getByRole('button')).toHaveCount(0)
  await expect(members(app, reviewer.nickname).getByRole('button')).toHaveText(['移出群聊'])
  await answerDialog(app, '关闭')
  await expect(app.screen.getByText('群管理员')).toBeVisible()

  // Holding the call keeps the leaving under way long enough to see the button disabled.
  const leaving = await app.hold(`DELETE */members/${manager.id}`)
  await button(app, '退出群聊').click()
  await confirm(app, '确认退出当前群聊？')
  await expect(button(app, '处理中...')).toBeDisabled()
  leaving.release()
  await app.expectToast('已退出群聊')
  await app.expectRoute(CONVERSATION_LIST)
  await expect(chatRows(app, orderNumber(1))).toBeVisible()
  await expect(chatRows(app, TEAM)).toHaveCount(0)
  await expect(messageRows(secondApp).last()).toContainText(`${manager.nickname}退出了群聊`)
})

test('a colleague is invited and removed again', async ({ app, secondApp, office }) => {
  await secondApp.openAs('driver2', CONVERSATION_LIST)
  // The colleague's connection must stand before the invitation, because the new group is expected
  // in that list without a refresh.
  await office.chat.expectSockets('driver2')
  await app.fail('GET /im/contacts', 'abort', { times: 2 })
  await openGroup(app, chats.order3)
  await tap(app, '拉人进群')
  const sheet = dialog(app, '拉人进群')
  await button(sheet, '重试').click()
  await expect(button(sheet, '添加')).toHaveCount(3)
  // Typed in capitals, so the search must ignore case. Once the only match has been added, the
  // filtered sheet is empty.
  await sheet.getByRole('searchbox').fill('DRIVER2')
  await button(sheet, '添加').click()
  await confirm(app, `确认将 ${driver2.nickname} 添加到群聊？`)
  await app.expectToast('添加成功')
  await expect(sheet).toContainText('暂无可邀请成员')
  await expect(chatRows(secondApp, orderNumber(3))).toBeVisible()
  await button(sheet, '关闭').click()

  await tap(app, '成员管理')
  await button(members(app, driver2.nickname), '移出群聊').click()
  await answerDialog(app, '取消')
  await button(members(app, driver2.nickname), '移出群聊').click()
  await confirm(app, `确认将 ${driver2.nickname} 移出群聊？`)
  await app.expectToast('移除成功')
  await expect(members(app)).toHaveCount(4)
  // Removal was tapped twice but confirmed once, so the cancelled question sent nothing.
  expect(app.calls('DELETE *')).toHaveLength(1)
})

test('a colleague invited from the chat can be mentioned there at once', async ({ app }) => {
  await openChat(app, 'manager', chats.order3)
  await composerField(app).fill('@')
  // A locator is evaluated at each use, so this one also finds the candidates when the dialog is
  // opened again at the end.
  const candidates = dialog(app, '选择提醒的人').getByRole('checkbox')
  await expect(candidates).toHaveCount(4)
  await answerDialog(app, '关闭')
  await composerField(app).fill('')
  await tap(app, '群聊管理')
  await tap(app, '拉人进群')
  await dialog(app, '拉人进群').getByRole('searchbox').fill('DRIVER2')
  await answerDialog(app, '添加')
  await confirm(app, `确认将 ${driver2.nickname} 添加到群聊？`)
  await app.expectToast('添加成功')
  // The invitation sheet was not closed, and it takes two steps back to reach the chat.
  await app.page.goBack()
  await app.page.goBack()
  await app.expectRoute(CHAT)
  await composerField(app).fill('@')
  await expect(candidates.filter({ hasText: driver2.nickname })).toBeVisible()
})

test('settings show at once, are saved one at a time and go back when they fail', async ({ app }) => {
  await openGroup(app, chats.order3)
  const chosenTag = app.screen.getByRole('button', { pressed: true })
  await app.fail('PUT */customer-tag', 'abort', { times: 1 })
  await button(app, '优质客户').click()
  await app.expectToast('设置群标签失败')
  await expect(chosenTag).toHaveText('普通客户')
  await button(app, '优质客户').click()
  await app.expectToast('已设为优质客户')
  // Tapping the chosen tag again removes it, which goes out as null: the three calls are the
  // failed 1, the repeated 1 and the null.
  await button(app, '优质客户').click()
  await app.expectToast('已移除群标签')
  await expect(chosenTag).toHaveCount(0)
  expect(app.calls('PUT */customer-tag').map(({ body }) => body.customerTag)).toEqual([1, 1, null])

  await app.fail('PUT */mute', REFUSAL)
  await toggle(app, '消息免打扰').click()
  await app.expectToast('群聊已锁定')
  await expect(toggle(app, '消息免打扰')).not.toBeChecked()

  const folding = await app.hold('PUT */fold')
  await toggle(app, '折叠群聊').click()
  // The switch is already on while its request is held, so the screen does not wait for the
  // server.
  await expect(toggle(app, '折叠群聊')).toBeChecked()
  // Tapped while the fold is still being saved, this switch sends nothing; the same tap works once
  // the fold is done.
  await toggle(app, '群标记').click()
  folding.release()
  await app.expectToast('已折叠群聊')
  expect(app.calls('PUT */mark')).toEqual([])
  await toggle(app, '群标记').click()
  await app.expectToast('已标记群聊')

  await app.open(`${GROUP_MANAGE}?chatId=${chats.order3}`)
  // Read afresh from the server: fold and mark were stored, the refused mute was not.
  await expect(app.screen.getByRole('switch', { checked: true })).toHaveCount(2)
})

test('refused reads offer nothing to manage and leave the list its row', async ({ app }) => {
  await app.openAs('admin', CONVERSATION_LIST)
  await chatRows(app, orderNumber(3)).getByRole('button').first().click()
  await expect(button(app, '群聊管理')).toBeVisible()
  // Set up after the chat has loaded its button, so that only the reads of the management page and
  // whatever follows are refused.
  await app.fail('GET /im/*', { status: 403 })
  await tap(app, '群聊管理')
  await tap(app, '成员管理')
  await expect(dialog(app, '群成员')).toContainText('加载失败')
  await expect(app.screen.getByRole('button', { name: /群聊名称|拉人进群|退出群聊/ })).toHaveCount(0)
  // The list is still in the document beneath the open pages, and its row must keep the tag
  // although the group could not be read.
  await expect(app.page.locator(`[data-page="${CONVERSATION_LIST}"]`)).toContainText('普通客户')
})

test('a group without members says so', async ({ app }) => {
  // A successful answer with an empty list, which must be told apart from the failed load in the
  // test before.
  await app.fail('GET /im/conversations/*/members', { body: { code: 0, data: [] } })
  await app.openAs('manager', `${GROUP_MANAGE}?chatId=${chats.dispatch}`)
  await expect(app.screen.getByText('0位成员')).toBeVisible()
  await tap(app, '成员管理')
  await expect(dialog(app, '群成员')).toContainText('暂无成员')
})

test('a staff group has no tag, and a fold only to undo', async ({ app }) => {
  await app.openAs('admin', `${GROUP_MANAGE}?chatId=${chats.notices}`)
  // This group starts out folded, so the tap unfolds it; the fold switch then disappears and two
  // switches are left.
  await toggle(app, '折叠群聊').click()
  await app.expectToast('已取消折叠')
  await expect(app.screen.getByRole('switch')).toHaveCount(2)
  await expect(app.screen.getByText('群标签')).toHaveCount(0)
})

test('without a conversation nothing is asked', async ({ app }) => {
  await app.openAs('manager', GROUP_MANAGE)
  await app.expectToast('群聊信息不存在')
  expect(app.calls('/im/group-tags/*')).toEqual([])
})
