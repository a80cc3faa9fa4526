/*
 * Browser tests of a chat's message list: when it follows new messages, how it holds its place
 * while older pages load, and how it finds a mention. `app` drives the phone, while `office` sends
 * messages as other users and seeds groups of known size. Where a place must be kept, a bubble's
 * position is measured before and after a load, with 1 px of tolerance.
 */
import { demoAccounts } from '../sandbox/core/staff.ts'
import { chats } from './support/chat.ts'
import {
  bubble,
  distanceToEnd,
  messageRows,
  openChat,
  scrollMessages,
  sendText,
} from './support/chatSteps.ts'
import { expect, test } from './support/index.ts'
import { button } from './support/screen.ts'

const HISTORY = `GET /im/conversations/${chats.dispatch}/messages`
const MENTION_READ = `POST /im/conversations/${chats.dispatch}/mentions/read`

test('the list follows new messages only while the user is within 120 px of its end', async ({
  app,
  office,
}) => {
  await openChat(app, 'driver3', chats.dispatch)
  await expect.poll(() => distanceToEnd(app)).toBe(0)
  const toBottom = button(app, '回到底部')
  const arrive = (text: string) => office.chat.send('manager', chats.dispatch, text)

  // 119 px is just inside the limit, the 122 px used below just outside. With twelve lines, the
  // message is fully visible only if the list has followed it.
  await scrollMessages(app, { fromEnd: 119 })
  await expect(toBottom).toBeHidden()
  await arrive('很长\n'.repeat(12))
  await expect(bubble(app, '很长')).toBeInViewport({ ratio: 1 })

  await scrollMessages(app, { fromEnd: 122 })
  await arrive('第一条')
  await arrive('第二条')
  await expect(toBottom).toHaveText('2')
  await expect(bubble(app, '第一条')).not.toBeInViewport()
  await toBottom.click()
  await expect(bubble(app, '第二条')).toBeInViewport()

  await scrollMessages(app, 'top')
  // Far from the end the button shows again, but going to the end has cleared its count of 2. The
  // user's own message then scrolls down even from the top.
  await expect(toBottom).toHaveText('')
  await sendText(app, '我的')
  await expect(bubble(app, '我的')).toBeInViewport()
  await expect(toBottom).toBeHidden()
})

for (const anchoring of ['auto', 'none']) {
  test(`older pages leave what is on screen in place (the browser's anchoring: ${anchoring})`, async ({
    app,
    page,
  }) => {
    await openChat(app, 'driver3', chats.dispatch)
    await page.addStyleTag({ content: `[role=log] { overflow-anchor: ${anchoring} }` })
    const more = button(app, '加载更多')
    await scrollMessages(app, 'top')
    await app.fail(HISTORY, 'abort', { times: 1 })
    await more.click()
    await app.expectToast(/网络连接异常/)

    // The chat opens with #151 as its oldest message. One page of 100 makes 200 rows and leaves
    // #51 the oldest; the last page adds the remaining 50.
    for (const [oldest, count] of [
      ['#151', 200],
      ['#51', 250],
    ] as const) {
      // Without a box the result is NaN, which fails the comparison below instead of passing as
      // unmoved.
      const top = async () => (await bubble(app, new RegExp(`${oldest}$`)).boundingBox())?.y ?? NaN
      // The reply is held so that the list can be scrolled 30 px down from the top meanwhile. The
      // place to keep is the one after that scroll.
      const reply = await app.hold(HISTORY)
      await more.click()
      await reply.arrived
      await scrollMessages(app, { fromEnd: (await distanceToEnd(app)) - 30 })
      const before = await top()
      reply.release()
      await expect(messageRows(app)).toHaveCount(count)
      expect(Math.abs((await top()) - before)).toBeLessThanOrEqual(1)
      await scrollMessages(app, 'top')
    }
    await expect(more).toBeHidden()
  })
}

test('at the very top, the first message stays in place wherever its page ends', async ({ app, office }) => {
  const [chatId = 0] = await office.chat.seedGroups(['manager', 'driver'], { messages: 400 })
  await openChat(app, 'manager', chatId)

  for (const oldest of [301, 201, 101]) {
    const top = async () => (await bubble(app, `消息 ${oldest}`).boundingBox())?.y ?? NaN
    await scrollMessages(app, 'top')
    const before = await top()
    await button(app, '加载更多').click()
    // With message 301 of 400 the oldest, one more page of 100 makes 501 - 301 = 200 rows, then
    // 300 and 400.
    await expect(messageRows(app)).toHaveCount(501 - oldest)
    expect(Math.abs((await top()) - before)).toBeLessThanOrEqual(1)
  }
})

test('"@我" finds a message that is not loaded yet, and gives up when a page fails', async ({ app }) => {
  // Held until the messages are there, so that the button appears over a filled list and must
  // leave its last row uncovered.
  const mentions = await app.hold('GET /im/conversations/*/mentions/pending')
  await openChat(app, 'driver', chats.dispatch)
  await expect(messageRows(app)).toHaveCount(100)
  mentions.release()
  const roomBelowLastMessage = async () => {
    const [row, mention] = await Promise.all([
      messageRows(app).last().boundingBox(),
      button(app, '@我').boundingBox(),
    ])
    return row && mention && mention.y - row.y - row.height
  }
  await expect.poll(roomBelowLastMessage).toBeGreaterThanOrEqual(0)

  const before = app.calls(HISTORY).length
  const mend = await app.fail(HISTORY, 'abort')
  await button(app, '@我').click()
  await app.expectToast('未找到对应消息')
  // One more call means that the search stopped at the first failed page. The single read report
  // at the end shows that this attempt reported nothing.
  expect(app.calls(HISTORY)).toHaveLength(before + 1)

  mend()
  await button(app, '@我').click()
  await expect(bubble(app, '请确认下周的排班')).toBeInViewport({ ratio: 1 })
  await expect(button(app, '@我')).toBeHidden()
  expect(app.calls(MENTION_READ)).toHaveLength(1)
})

test('a mention that needs no scrolling counts as seen', async ({ app, office }) => {
  const [chatId = 0] = await office.chat.seedGroups(['manager', 'driver'])
  const extraData = JSON.stringify({ mentions: [{ userId: demoAccounts.manager.id }] })
  await office.chat.send('driver', chatId, '@佐藤', { extraData })
  await openChat(app, 'manager', chatId)
  await office.chat.send('driver', chatId, '@佐藤', { extraData })
  // One mention was waiting when the chat opened and one came while it was open, hence two
  // reports.
  await expect.poll(() => app.calls(`POST /im/conversations/${chatId}/mentions/read`).length).toBe(2)
  await expect(button(app, '@我')).toBeHidden()
})

test('a covered chat comes back where it was', async ({ app, office, page }) => {
  const [chatId = 0] = await office.chat.seedGroups(['manager', 'driver'], { messages: 30 })
  await office.chat.send('driver', chatId, JSON.stringify({ orderId: 'MV260841001' }), { type: 'order' })
  await openChat(app, 'manager', chatId)
  await button(app, '查看订单').click()
  await app.expectRoute('/pages/order/orderDetail')
  await office.chat.send('driver', chatId, '趁你不在')
  // Going back must wait until the covered chat has the message, which is looked up in the whole
  // document.
  await expect(page.locator('.bubble').last()).toHaveText('趁你不在')
  await page.goBack()
  await expect(bubble(app, '趁你不在')).toBeInViewport({ ratio: 1 })
})
