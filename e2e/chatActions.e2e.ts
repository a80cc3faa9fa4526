import { demoAccounts } from '../sandbox/core/staff.ts'
import { findBarriers } from './support/accessibility.ts'
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import {
  bubble,
  bubbleMenu,
  CHAT,
  chooseFromMenu,
  distanceToEnd,
  messageList,
  messageRows,
  openChat,
  pressBubble,
  scrollMessages,
  sendText,
  tapTile,
} from './support/chatSteps.ts'
import { expect, test } from './support/index.ts'
import { answerDialog, button, buttonWith, clipboard, dialog } from './support/screen.ts'

const DIRECT = chats.managerAndDriver
const GROUP = '成田 配車チーム'
const ARRIVED = '客人已经到了，请到到达大厅'

const menuItems = (app: App) => bubbleMenu(app).getByRole('menuitem')
const tick = (app: App, name: string) => messageList(app).getByRole('checkbox', { name }).last().click()
const picture = (app: App) => button(messageList(app), '图片').last()

test('a held finger opens the menu and nothing else; a tap, a scroll and back close it', async ({
  app,
  page,
}) => {
  await openChat(app, 'driver', DIRECT)
  await picture(app).scrollIntoViewIfNeeded()
  await picture(app).hover()
  const { x = 0, y = 0 } = (await picture(app).boundingBox()) ?? {}
  const screen = await page.context().newCDPSession(page)
  await screen.send('Input.dispatchTouchEvent', {
    type: 'touchStart',
    touchPoints: [{ x: x + 90, y: y + 70 }],
  })
  await expect(menuItems(app)).toContainText(['引用', '收藏', '转发', '多选', '保存'])
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await expect(bubbleMenu(app)).toBeInViewport({ ratio: 1 })
  expect(await findBarriers(page, '[role=menu]')).toEqual([])
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await scrollMessages(app, { fromEnd: 0 })
  await expect(bubbleMenu(app)).toBeHidden()

  await pressBubble(app, bubble(app, ARRIVED))
  await expect(menuItems(app)).toHaveText(['引用', '复制', '局部复制', '收藏', '翻译', '转发', '多选'])
  await bubble(app, ARRIVED).click()
  await expect(bubbleMenu(app)).toBeHidden()

  await pressBubble(app, bubble(app, ARRIVED))
  await page.goBack()
  await expect(bubbleMenu(app)).toBeHidden()
  await app.expectRoute(CHAT)
})

test('a menu stays with its message while others write, and then the newest is in view', async ({
  app,
  office,
  page,
}) => {
  const photo = await office.chat.send('manager', DIRECT, `${office.origin}/store/samples/damage-2.svg`, {
    type: 'image',
  })
  await office.chat.send('manager', DIRECT, ARRIVED)
  await openChat(app, 'driver', DIRECT)
  // A keyboard comes and goes.
  for (const height of [480, 780]) {
    await page.setViewportSize({ width: 360, height })
    await app.settle()
  }
  await pressBubble(app, bubble(app, ARRIVED))
  const before = await bubble(app, ARRIVED).boundingBox()
  const place = (await bubbleMenu(app).getAttribute('style')) ?? ''
  for (const text of ['在哪里？', '我在出口']) await office.chat.send('manager', DIRECT, text)
  await expect(messageRows(app).last()).toContainText('我在出口')
  await office.call('manager', `POST /im/messages/${photo.messageId}/recall`)
  await expect(messageList(app)).toContainText('撤回了一条消息')
  await app.settle()
  expect(await bubble(app, ARRIVED).boundingBox()).toEqual(before)
  await expect(bubbleMenu(app)).toHaveAttribute('style', place)
  await bubbleMenu(app).getByRole('menuitem', { name: '引用' }).click()
  await expect(app.screen.locator('.reply-draft')).toContainText(ARRIVED)
  await expect.poll(() => distanceToEnd(app)).toBe(0)

  // What the user sends is always in view.
  await pressBubble(app, bubble(app, '我在出口'))
  await sendText(app, '看到了')
  await expect(bubbleMenu(app)).toBeHidden()
  await expect.poll(() => distanceToEnd(app)).toBe(0)
})

test('a recall is seen by the other, and takes their open menu away', async ({ app, secondApp }) => {
  await openChat(secondApp, 'driver', DIRECT)
  await openChat(app, 'manager', DIRECT)
  await sendText(app, '说错了')
  await expect(messageRows(app).last()).toContainText(/已发送|已读/)
  await pressBubble(secondApp, bubble(secondApp, '说错了'))

  await app.fail('POST /im/messages/*/recall', 'abort', { times: 1 })
  await chooseFromMenu(app, bubble(app, '说错了'), '撤回')
  await app.expectToast('撤回失败')
  await chooseFromMenu(app, bubble(app, '说错了'), '撤回')
  await app.expectToast('已撤回')
  await expect(messageRows(app).last()).toContainText('你撤回了一条消息')
  await expect(messageRows(secondApp).last()).toContainText(`${demoAccounts.manager.nickname}撤回了一条消息`)
  await expect(bubbleMenu(secondApp)).toBeHidden()
})

test('a message on its way cannot be quoted or recalled until the server has it', async ({ app, office }) => {
  await openChat(app, 'manager', DIRECT)
  await office.chat.cutOff('manager')
  await office.chat.expectSockets('manager', 0)
  await sendText(app, '隧道里写的')
  await chooseFromMenu(app, bubble(app, '隧道里写的'), '撤回')
  await app.expectToast('消息发送中，请稍后再试')
  await pressBubble(app, bubble(app, '隧道里写的'))
  await expect(menuItems(app).first()).toHaveText('复制')

  await office.chat.restore()
  await office.chat.expectSockets('manager')
  await expect(menuItems(app).first()).toHaveText('引用')
  await menuItems(app).last().click()
  await app.expectToast('已撤回')
})

test('a quote reaches the other, whose tap on it finds the message pages back', async ({
  app,
  secondApp,
  office,
}) => {
  const [chatId = 0] = await office.chat.seedGroups(['manager', 'driver'], { messages: 150 })
  await openChat(app, 'manager', chatId)
  await button(app, '加载更多').click()
  await chooseFromMenu(app, bubble(app, /^消息 3$/), '引用')
  await sendText(app, '是这个')
  await expect(button(app, '取消引用')).toBeHidden()
  await expect(messageRows(app).last()).toContainText('已发送')
  await chooseFromMenu(app, bubble(app, '是这个'), '引用')
  await sendText(app, '别的都不对')
  await expect(messageRows(app).last()).toContainText('已发送')

  await openChat(secondApp, 'driver', chatId)
  await expect(bubble(secondApp, '别的都不对')).toContainText(`${demoAccounts.manager.nickname}是这个`)
  await buttonWith(secondApp, '消息 3').click()
  const original = bubble(secondApp, /^消息 3$/)
  await expect(original).toHaveClass(/is-highlighted/)
  await expect(original).toBeInViewport()
  await expect(original).not.toHaveClass(/is-highlighted/)

  const extraData = JSON.stringify({ reply: { messageId: 999_999, preview: '不存在的' } })
  await office.chat.send('manager', chatId, '还有这个', { extraData })
  await buttonWith(secondApp, '不存在的').click()
  await secondApp.expectToast('未找到原消息')
})

test('a quote whose message is recalled is not sent', async ({ app, office }) => {
  const { messageId } = await office.chat.send('manager', DIRECT, '发错的')
  await openChat(app, 'driver', DIRECT)
  await chooseFromMenu(app, bubble(app), '引用')
  await expect(button(app, '取消引用')).toBeVisible()
  await office.call('manager', `POST /im/messages/${messageId}/recall`)
  await expect(button(app, '取消引用')).toBeHidden()
  await sendText(app, '收到')
  await expect(messageRows(app).last()).toContainText('收到✓已发送')
  await expect(messageList(app)).not.toContainText('发错的')
})

test('a text is copied whole, or in part from its sheet', async ({ app, office, page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  const text = 'code  4821\nnext line'
  await office.chat.send('manager', DIRECT, text)
  await openChat(app, 'driver', DIRECT)
  await chooseFromMenu(app, bubble(app), '复制')
  await app.expectToast('已复制')
  expect(await clipboard(app)).toBe(text)

  await chooseFromMenu(app, bubble(app), '局部复制')
  // Only a phone marks the word that a finger rests on, and only where a text may be marked.
  await dialog(app, '局部复制')
    .getByText('4821')
    .evaluate(
      ({ firstChild }) => firstChild && getSelection()?.setBaseAndExtent(firstChild, 0, firstChild, 4),
    )
  await page.keyboard.press('ControlOrMeta+c')
  await expect.poll(() => clipboard(app)).toBe('code')
  await answerDialog(app, '完成')
  await expect(dialog(app)).toBeHidden()
})

test('a picture and a file are saved to the phone', async ({ app }) => {
  await openChat(app, 'driver', DIRECT)
  await chooseFromMenu(app, picture(app), '保存')
  await app.expectToast('已保存到相册')
  await chooseFromMenu(app, bubble(app, '.pdf'), '保存')
  await app.expectToast('已保存到手机')
})

test('a selection is forwarded in the order of the list, without what was recalled meanwhile', async ({
  app,
  secondApp,
  office,
  page,
}) => {
  const mistake = await office.chat.send('manager', DIRECT, '发错的')
  await openChat(secondApp, 'driver2', chats.dispatch)
  await openChat(app, 'driver', DIRECT)
  await chooseFromMenu(app, bubble(app, ARRIVED), '多选')
  for (const name of ['发错的', '[视频]', '[文件]']) await tick(app, name)
  await expect(app.screen.getByText('已选 4 条')).toBeVisible()
  await expect(messageList(app).getByRole('checkbox', { name: '[位置共享]' })).toBeDisabled()

  await button(app, '转发').click()
  const sheet = dialog(app, '转发消息')
  await sheet.getByRole('searchbox').fill('配車')
  await sheet.getByRole('checkbox', { name: GROUP }).click()
  await sheet.getByRole('searchbox').fill('没有的')
  await expect(sheet).toContainText('未找到匹配会话')
  await sheet.getByRole('searchbox').clear()
  await sheet.getByRole('checkbox', { name: demoAccounts.manager.nickname }).click()
  expect(await findBarriers(page, '[role=dialog]')).toEqual([])
  await office.call('manager', `POST /im/messages/${mistake.messageId}/recall`)
  await expect(sheet).toContainText('已选择 3 条消息')
  await answerDialog(app, '转发(2)')

  await app.expectToast('已转发3条到2个会话')
  expect(app.calls('POST /im/messages').map(({ body }) => [body.conversationId, body.type])).toEqual(
    [chats.dispatch, DIRECT].flatMap((id) => ['video', 'file', 'text'].map((type) => [id, type])),
  )
  await expect(bubble(secondApp)).toHaveText(ARRIVED)
  await expect(bubble(secondApp, '冬季点検リスト.pdf')).toBeVisible()
  await expect(messageRows(app, ARRIVED)).toHaveCount(2)
  await expect(messageList(app).getByRole('checkbox')).toHaveCount(0)
})

test('what arrives while messages are being ticked moves none of them, and is shown afterwards', async ({
  app,
  office,
  page,
}) => {
  const write = async (text: string) => {
    await office.chat.send('manager', DIRECT, text)
    await app.settle()
  }
  const top = async () => (await bubble(app, ARRIVED).boundingBox())?.y ?? NaN
  // A keyboard goes with the composer.
  await page.setViewportSize({ width: 360, height: 480 })
  await openChat(app, 'driver', DIRECT)
  await chooseFromMenu(app, bubble(app, ARRIVED), '多选')
  await page.setViewportSize({ width: 360, height: 780 })
  await app.settle()
  const before = await top()
  await write('在哪里？')
  expect(await top()).toBe(before)
  // A little further up, the list would follow too.
  await scrollMessages(app, { fromEnd: 20 })
  await write('我在出口')
  expect(await top()).toBe(before + 20)
  await scrollMessages(app, 'top')
  await write('在等你')
  await button(app, '回到底部').click()
  await write('快点')
  expect(await top()).toBe(before)

  await button(app, '取消').click()
  await expect(bubble(app, '快点')).toBeInViewport({ ratio: 1 })
  await write('好了')
  await expect(bubble(app, '好了')).toBeInViewport({ ratio: 1 })
})

test('a forward keeps its mask past a failed conversation, and reports once', async ({ app }) => {
  await openChat(app, 'driver', DIRECT)
  await chooseFromMenu(app, bubble(app, ARRIVED), '转发')
  for (const name of [GROUP, demoAccounts.manager.nickname])
    await dialog(app).getByRole('checkbox', { name }).click()
  const second = await app.hold('POST /im/messages')
  await app.fail('POST /im/messages', 'abort', { times: 1 })
  await answerDialog(app, '转发(2)')
  await second.arrived
  await expect(app.loading).toBeVisible()
  second.release()
  await app.expectToast('成功1个，失败1个')
})

test('favourites are saved, found, sent once and deleted', async ({ app, secondApp, page }) => {
  await openChat(secondApp, 'manager', DIRECT)
  await openChat(app, 'driver', DIRECT)
  for (const toast of ['已加入收藏', '已在收藏夹']) {
    await chooseFromMenu(app, bubble(app, ARRIVED), '收藏')
    await app.expectToast(toast)
  }
  await chooseFromMenu(app, bubble(app, ARRIVED), '多选')
  for (const name of ['取车时间已更新', '[语音]']) await tick(app, name)
  await app.fail('POST /im/favorites/batch-from-messages', 'abort', { times: 1 })
  await button(app, '收藏').click()
  await app.expectToast(/网络连接异常/)
  await button(app, '收藏').click()
  await app.expectToast('已收藏1条，1条已存在，1条不支持')

  await button(app, '更多').click()
  await app.fail('GET /im/favorites*', 'abort', { times: 1 })
  await button(app, '收藏夹').click()
  const sheet = dialog(app, '收藏夹')
  await button(sheet, '重试').click()
  const cards = sheet.getByRole('article')
  await expect(cards).toHaveCount(5)
  expect(await findBarriers(page, '[role=dialog]')).toEqual([])
  await button(sheet, '预览').click()
  await expect(page.locator('.van-image-preview img')).toBeVisible()
  await page.goBack()

  await button(cards.filter({ hasText: '取车时间已更新' }), '删除').click()
  // The second tap falls on a card, and must not send it.
  await button(dialog(app, '删除收藏'), '确定').dblclick()
  await app.expectToast('已删除')
  expect(app.calls('POST /im/favorites/*/send')).toEqual([])
  await button(sheet, '系统').click()
  await expect(sheet).toContainText('暂无收藏')
  await button(sheet, '全部').click()
  await sheet.getByRole('searchbox').fill('大厅')
  const sending = await app.hold('POST /im/favorites/*/send')
  await cards.dblclick()
  await sending.arrived
  sending.release()
  await app.expectToast('发送成功')
  expect(app.calls('POST /im/favorites/*/send')).toHaveLength(1)
  for (const phone of [app, secondApp]) await expect(messageRows(phone, ARRIVED)).toHaveCount(2)
})

test('what was sent although its answer was lost is there once, and is told as sent', async ({
  app,
  office,
}) => {
  await openChat(app, 'manager', chats.support)
  const copies = async (text: string) =>
    (await office.rows('messages')).filter(({ content }) => content === text).length

  await office.chat.send('manager', chats.support, '转发一次')
  await app.fail('POST /im/messages', 'lose-reply', { times: 1 })
  for (const toast of ['转发失败', '已转发1条到1个会话', '已转发1条到1个会话']) {
    await chooseFromMenu(app, bubble(app, '转发一次'), '转发')
    await dialog(app).getByRole('checkbox', { name: GROUP }).click()
    await answerDialog(app, '转发(1)')
    await app.expectToast(toast)
  }
  expect(await copies('转发一次')).toBe(3)

  await office.chat.send('manager', chats.support, '收藏一次')
  await chooseFromMenu(app, bubble(app, '收藏一次'), '收藏')
  await app.fail('POST /im/favorites/*/send', 'lose-reply', { times: 1 })
  await tapTile(app, '收藏夹')
  await dialog(app, '收藏夹').getByRole('article').first().click()
  await app.expectToast('发送成功')
  await expect(dialog(app)).toBeHidden()
  await expect(messageRows(app, '收藏一次')).toHaveCount(2)
  expect(await copies('收藏一次')).toBe(2)

  await app.fail(`POST /im/support/${chats.support}/transfer`, 'lose-reply', { times: 1 })
  await button(app, '转接人员').click()
  await buttonWith(dialog(app, '转接人员'), demoAccounts.admin.nickname).click()
  await app.expectToast('转接成功')
})

test('a translation outlives a restart and is asked for once', async ({ app, office }) => {
  const question = 'Can I add a child seat?'
  await office.chat.send('manager', DIRECT, question)
  await openChat(app, 'driver', DIRECT)
  const reply = await app.hold('POST /im/messages/*/translate')
  await chooseFromMenu(app, bubble(app, question), '翻译')
  await chooseFromMenu(app, bubble(app, question), '翻译中')
  reply.release()
  await expect(bubble(app, question)).toContainText('译文可以加一个儿童座椅吗？')

  await app.open(`${CHAT}?chatId=${DIRECT}`)
  await chooseFromMenu(app, bubble(app, question), '取消翻译')
  await expect(bubble(app, question)).toHaveText(question)
  await chooseFromMenu(app, bubble(app, question), '翻译')
  await expect(bubble(app, question)).toContainText('儿童座椅')
  expect(app.calls('POST /im/messages/*/translate').map(({ body }) => body)).toEqual([{ targetLang: 'cn' }])
})
