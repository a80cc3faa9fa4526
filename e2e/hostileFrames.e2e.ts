import type { Locator } from '@playwright/test'
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import { bubble, CHAT, messageList, messageRows, sendText } from './support/chatSteps.ts'
import { chatRows, CONVERSATION_LIST } from './support/conversations.ts'
import { hostileFrames, hostileMessage, type Kind } from './support/hostileFrames.ts'
import { expect, test } from './support/index.ts'
import { button, dialog } from './support/screen.ts'

const TARGET = chats.adminAndManager
const MARKUP = '"><img data-planted src=x onerror="ran()"><script>ran()</script>'
const TRAP = 'https://trap.test/page.svg'
const TRAP_PAGE = '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9" onload="ran()"/>'

type Outcome = (app: App) => Promise<unknown>

const nothing: Outcome = async () => {}
const toast = (text: string) => (app: App) => app.expectToast(text)
const opens = (path: string) => async (app: App) => {
  await app.expectRoute(path)
  await app.page.goBack()
}

/** What a tap does when the sender gave no address on the web. */
const refusals: Record<Kind, Outcome> = {
  text: nothing,
  system: nothing,
  unknown: nothing,
  image: nothing,
  location: toast('位置信息不完整'),
  order: opens('/pages/order/orderDetail'),
  voice: toast('播放失败'),
  share: opens('/pages/message/shareLocation'),
  file: toast('文件地址无效'),
  video: toast('视频地址为空'),
}

const closes = (find: (app: App) => Locator) => (app: App) => button(find(app), '关闭').click()

/** A link may be followed and a document downloaded, but neither as a page of the app. */
const onTheWeb: Record<Kind, Outcome> = {
  ...refusals,
  image: closes(({ page }) => page.locator('[data-image-viewer]')),
  file: nothing,
  video: closes((app) => dialog(app, '视频')),
}

for (const { name, value, outcomes, preview = value, downloads = 0 } of [
  { name: 'markup', value: MARKUP, outcomes: refusals },
  { name: 'a path', value: '../../../system/auth/logout', outcomes: refusals },
  { name: 'a script address', value: 'javascript:ran()//https://', outcomes: refusals },
  {
    name: 'the address of a page with a script',
    value: TRAP,
    outcomes: onTheWeb,
    preview: '[文件]',
    downloads: 1,
  },
]) {
  test(`frames with ${name} in every field crash nothing and run nothing`, async ({
    app,
    office,
    context,
  }) => {
    const ranIn: string[] = []
    await context.exposeBinding('ran', ({ frame }) => ranIn.push(frame.url()))
    let downloaded = 0
    app.page.on('download', () => downloaded++)
    const headers = { 'access-control-allow-origin': '*', 'content-type': 'image/svg+xml' }
    await context.route(`${TRAP}*`, (route) => route.fulfill({ headers, body: TRAP_PAGE }))
    const push = (frame: object | string) => office.chat.push('admin', frame)

    async function survive(words: string, place: Locator) {
      for (const frame of hostileFrames(TARGET, value)) await push(frame)
      await office.chat.send('manager', TARGET, words)
      await expect(place.filter({ hasText: words })).toBeVisible()
      await expect(app.page.locator('[data-planted], [href^="javascript:"]')).toHaveCount(0)
    }

    await app.openAs('admin', CONVERSATION_LIST)
    await office.chat.expectSockets('admin')
    await app.finishLaunch()
    await expect(chatRows(app).first()).toBeVisible()
    await push(hostileMessage(TARGET, 'text', value))
    await expect(chatRows(app).first()).toContainText(preview)
    await survive('列表还在', chatRows(app))

    await chatRows(app, '列表还在').click()
    await expect(bubble(app)).toHaveText('列表还在')
    await survive('会话还在', messageRows(app))

    for (const [kind, outcome] of Object.entries(outcomes) as [Kind, Outcome][]) {
      await test.step(`tap a message of the kind "${kind}"`, async () => {
        const frame = hostileMessage(TARGET, kind, value)
        await push(frame)
        const row = messageList(app).locator(
          `[id=${JSON.stringify(`msg-${frame.message.messageId}`)}] .bubble`,
        )
        await row.getByRole('button').first().click()
        await app.expectToast('未找到原消息')
        await row.locator('.message-text, a, button').last().click()
        await outcome(app)
        await app.expectRoute(CHAT)
      })
    }

    await sendText(app, '还能发送')
    await expect(messageRows(app, '还能发送')).toContainText('已发送')
    await expect.poll(() => downloaded).toBe(downloads)
    expect(
      ranIn.filter((address) => address !== TRAP),
      'where a script ran',
    ).toEqual([])
    expect(app.calls('*/auth/logout*')).toEqual([])
    await expect(app.loading).toHaveCount(0)
  })
}
