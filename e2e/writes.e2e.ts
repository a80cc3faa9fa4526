/*
 * Puts each write of the app through the same course: refused, failed, then tapped twice with the
 * answer held back until the page has been left. The loop does this for the writes that go by
 * request, checking after each try that the page stays put and says nothing unexpected, and at the
 * end that each try sent the same input once. Chat messages go by the socket, so the last test
 * holds their frames itself and decides when each is refused or delivered.
 */
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import { composerField, messageRows, openChat } from './support/chatSteps.ts'
import { expect, test } from './support/index.ts'
import { button } from './support/screen.ts'
import { formWrites } from './writes/forms.ts'
import { otherWrites } from './writes/others.ts'

const ELSEWHERE = '/pages/mine/about/index'

const failures = [
  { name: 'refused', fault: { status: 403 }, reason: '暂无权限' },
  { name: 'failed', fault: 'abort', reason: '网络连接异常 请稍后再试!' },
] as const

/** By the address, which no mask or busy dialog holds up. The app goes on running. */
async function leave(app: App) {
  await app.page.evaluate((route) => (location.hash = route), ELSEWHERE)
  await app.expectRoute(ELSEWHERE)
}

/** A toast outlasts the pause after which a page that has saved would leave. */
async function expectNothingMore(app: App, route: string, told: string[] = []) {
  await expect(app.page.locator('[data-toast]')).toBeHidden()
  await expect(app.loading).toBeHidden()
  // `told` lists the toasts that may have appeared; any other text fails.
  expect((await app.toasts.readAll()).filter((text) => !told.includes(text))).toEqual([])
  await app.expectRoute(route)
}

for (const write of [...formWrites, ...otherWrites]) {
  const { call, route } = write

  test(`${write.name}: refused, failed, tapped twice and left`, async ({ app }) => {
    test.slow()
    // A time that nobody has picked follows the clock.
    await app.page.clock.setFixedTime(Date.now())
    await app.openAs(write.account, route)
    await write.fill?.(app)
    await app.toasts.readAll()

    for (const [earlier, { name, fault, reason }] of failures.entries()) {
      await test.step(name, async () => {
        // The fault is used up by one call, so a silent second attempt would get through and spoil
        // the count below, which is 1 after the first failure and 2 after the second.
        await app.fail(call, fault, { times: 1 })
        await write.ask?.(app)
        await write.sendButton(app).click()
        // A page may put its own words in place of the request function's.
        const told = [reason, write.failed ?? reason]
        await app.expectToast(new RegExp(`^(${told.join('|')})$`))
        await expectNothingMore(app, route.replace(/\?.*/, ''), told)
        expect(app.calls(call)).toHaveLength(earlier + 1)
      })
    }

    await test.step('tapped twice, and answered after the page was left', async () => {
      const reply = await app.hold(call)
      await write.ask?.(app)
      await write.sendButton(app).dblclick()
      await reply.arrived
      await leave(app)
      // The reply is still held at this point: leaving the page must clear the busy sign without
      // waiting for the answer, and the success toast comes only after the release.
      await expect(app.loading).toBeHidden()
      await app.expectNoToast()
      reply.release()
      await app.expectToast(write.done)
      await expectNothingMore(app, ELSEWHERE)
    })

    // Two failures and one double tap make exactly three calls. A double tap that sent twice would
    // give a fourth and fail the comparison.
    const sent = app.calls(call).map(({ query, body }) => ({ query, body }))
    expect(sent, 'one write a try, each with the same input').toEqual([sent[0], sent[0], sent[0]])
  })
}

// A message goes by the socket, which queues what it cannot send, and its row tells how it fared.
test('message: refused, failed, tapped twice and left', async ({ app, office, page }) => {
  const text = '到了吗'
  const row = messageRows(app, text)
  const stored = async () => (await office.rows('messages')).filter(({ content }) => content === text)
  const held: { refuse(): void; deliver(): void }[] = []
  await page.routeWebSocket(/./, (socket) => {
    const server = socket.connectToServer()
    socket.onMessage((sent) => {
      const frame = JSON.parse(String(sent))
      // Just the chat texts are held; other frames go straight on. Frames from the server reach
      // the page by themselves, since no handler is set for them.
      if (frame.type !== 'text') return server.send(sent)
      // The same frame goes back with its type changed, so the refusal carries all that identified
      // the message.
      const refuse = () => socket.send(JSON.stringify({ ...frame, type: 'error' }))
      held.push({ refuse, deliver: () => server.send(sent) })
    })
  })
  await openChat(app, 'manager', chats.managerAndDriver)

  await test.step('tapped twice, and refused', async () => {
    await composerField(app).fill(text)
    await button(app, '发送').dblclick()
    await expect.poll(() => held).toHaveLength(1)
    held[0]?.refuse()
    await expect(button(row, '发送失败，点击重试')).toBeVisible()
  })

  await test.step('sent again without a connection', async () => {
    await office.chat.cutOff('manager')
    await office.chat.expectSockets('manager', 0)
    await button(row, '发送失败，点击重试').dblclick()
    await app.expectToast('网络连接中，消息将自动发送')
    await expect(row).toContainText('发送中')
  })

  await test.step('delivered after the page was left', async () => {
    await office.chat.restore()
    // Nobody taps here. Once the connection is back, the queued message has to go out by itself,
    // and reconnecting may take a while.
    await expect.poll(() => held, { timeout: 20_000 }).toHaveLength(2)
    await leave(app)
    held[1]?.deliver()
    await expect.poll(stored).toHaveLength(1)
    await expectNothingMore(app, ELSEWHERE)
    // Still two frames: one from the first double tap and one from the double tap on retry.
    expect(held).toHaveLength(2)
  })
})
