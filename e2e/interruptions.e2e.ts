import { demoAccounts, type AccountName } from '../sandbox/core/staff.ts'
import type { Message } from '../sandbox/im/records.ts'
import { randomFrom } from '../src/testing/random.ts'
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import { bubble, CHAT, messageRows, openChat, scrollMessages, sendText } from './support/chatSteps.ts'
import { ChatWire } from './support/chatWire.ts'
import { CONVERSATION_LIST } from './support/conversations.ts'
import { expect, test } from './support/index.ts'
import type { TestOffice } from './support/office.ts'
import { button, tap } from './support/screen.ts'

const DIRECT = chats.driverAndDriver2
/** Two customers wait for support, which counts on the same badge. */
const WAITING = 2

const ACTIONS = Number(process.env.CHAT_ACTIONS) || 60
const SEED = Number(process.env.CHAT_SEED) || 1

interface Phone {
  app: App
  account: AccountName
  wire: ChatWire
}

async function startPhone(app: App, account: AccountName): Promise<Phone> {
  await app.page.addInitScript(() => {
    navigator.setAppBadge = async (count) => void (document.documentElement.dataset.badge = String(count))
    navigator.clearAppBadge = async () => void (document.documentElement.dataset.badge = '0')
  })
  const wire = await ChatWire.tap(app.page)
  await app.openAs(account, CONVERSATION_LIST)
  await app.finishLaunch()
  const other = demoAccounts[account === 'driver' ? 'driver2' : 'driver']
  await tap(app, new RegExp(`^${other.nickname}`))
  await expect(messageRows(app)).toHaveCount(2)
  return { app, account, wire }
}

const regainNetwork = ({ page }: App) => page.evaluate(() => void window.dispatchEvent(new Event('online')))

/** The rows on screen: what each says, and how far an own one has got. */
const shownRows = (app: App) =>
  messageRows(app).evaluateAll((rows) =>
    rows.map((row) => {
      const notice = row.querySelector('.notice')?.textContent
      return (
        notice ??
        `${row.querySelector('.bubble')?.textContent} ${row.querySelector('.status')?.className ?? ''}`
      )
    }),
  )

/** The same rows as the server's history has them. */
async function historyOf(office: TestOffice, account: AccountName, chatId: number) {
  const path = `GET /im/conversations/${chatId}/messages?pageSize=10000`
  const { list } = await office.call<{ list: (Message & { isRecalled: number; readCount: number })[] }>(
    account,
    path,
  )
  const { id } = demoAccounts[account]
  return list.map(({ content, fromUserId, isRecalled, readCount }) => {
    const isOwn = fromUserId === id
    if (isRecalled) return isOwn ? '你撤回了一条消息' : expect.stringContaining('撤回了一条消息')
    return `${content} ${isOwn ? `status is-${readCount > 0 ? 'read' : 'sent'}` : ''}`
  })
}

/** The app's icon takes the count over when the app is left. */
async function expectRightBadge(office: TestOffice, { app, account }: Phone) {
  const list = async () => {
    const page = await office.call<{
      list: Record<'conversationId' | 'unreadCount' | 'isMuted' | 'isFolded', number>[]
    }>(account, 'GET /im/conversations?pageSize=100')
    return page.list.filter(({ isMuted, isFolded }) => !isMuted && !isFolded)
  }
  const unreadOnScreen = async () =>
    (await list()).find(({ conversationId }) => conversationId === DIRECT)?.unreadCount
  await expect.poll(unreadOnScreen, { message: 'what is shown is marked read' }).toBe(0)
  await app.settle()
  await app.hide()
  const unread = (await list()).reduce((sum, { unreadCount }) => sum + unreadCount, WAITING)
  await expect(app.page.locator('html')).toHaveAttribute('data-badge', String(unread))
}

test('three phones show the truth after any number of interruptions', async ({
  app,
  secondApp,
  thirdApp,
  office,
}, { repeatEachIndex }) => {
  const seed = SEED + repeatEachIndex
  console.log(`${ACTIONS} actions with the seed ${seed}`)
  test.setTimeout(60_000 + ACTIONS * 1000)
  const random = randomFrom(seed)
  const any = <Item>(items: Item[]) => items[Math.floor(random() * items.length)] as Item
  for (const account of ['driver', 'driver2'] as const)
    await office.setRights(account, { permissions: ['system:message:menu', 'system:order:query'] })
  const phones = await Promise.all([
    startPhone(app, 'driver'),
    startPhone(secondApp, 'driver2'),
    startPhone(thirdApp, 'driver'),
  ])
  let written = 0

  const actions: ((phone: Phone) => unknown)[] = [
    ({ app }) => sendText(app, `第${++written}条`),
    ({ app }) => sendText(app, `第${++written}条`),
    ({ app }) => sendText(app, `第${++written}条`),
    ({ wire }) => wire.cut(),
    ({ wire }) => wire.starve(),
    ({ wire }) => wire.feed(),
    ({ app }) => regainNetwork(app),
    ({ app }) => regainNetwork(app),
    ({ app }) => app.hide(),
    ({ app }) => app.show(),
    // Shown again while the socket connects, which replaces it.
    async ({ app, wire }) => {
      await app.hide()
      await wire.cut()
      await regainNetwork(app)
      await app.show()
    },
    () => office.chat.send('manager', chats.dispatch, '群里的消息'),
    async ({ account }) => {
      const own = (await office.rows<Message>('messages')).findLast(
        ({ fromUserId, conversationId }) =>
          fromUserId === demoAccounts[account].id && conversationId === DIRECT,
      )
      if (own && Date.now() - own.sendTimeMs < 60_000)
        await office.call(account, `POST /im/messages/${own.id}/recall`)
    },
    ({ app }) => (random() < 0.2 ? app.open(`${CHAT}?chatId=${DIRECT}`) : undefined),
  ]
  for (let count = 0; count < ACTIONS; count++) await any(actions)(any(phones))

  for (const { app, wire } of phones) {
    wire.feed()
    await app.show()
    await regainNetwork(app)
  }
  for (const phone of phones) {
    const { app, account } = phone
    await expect(async () =>
      expect(await shownRows(app)).toEqual(await historyOf(office, account, DIRECT)),
    ).toPass({ timeout: 30_000 })
    await expectRightBadge(office, phone)
  }
  const texts = (await office.rows<Message>('messages')).flatMap(({ content, conversationId }) =>
    conversationId === DIRECT && content.startsWith('第') ? content : [],
  )
  expect(texts.toSorted()).toEqual(
    Array.from({ length: written }, (_, index) => `第${index + 1}条`).toSorted(),
  )
})

test('a gap of several pages is filled below what is being read, though its replay was lost', async ({
  app,
  office,
  page,
}) => {
  const [group = 0] = await office.chat.seedGroups(['driver', 'manager'], { messages: 40 })
  const wire = await ChatWire.tap(page)
  await openChat(app, 'driver', group)
  await scrollMessages(app, 'top')
  const anchor = bubble(app, /^消息 3$/)
  const place = await anchor.boundingBox()

  await wire.cut()
  wire.starve()
  for (let line = 41; line <= 260; line++) await office.chat.send('manager', group, `消息 ${line}`)
  await regainNetwork(app)
  await office.chat.expectSockets('driver')
  await wire.cut()
  await regainNetwork(app)

  await expect(button(app, '回到底部')).toHaveText('99+')
  await expect(messageRows(app)).toHaveCount(260)
  expect(await anchor.boundingBox()).toEqual(place)
  expect(await shownRows(app)).toEqual(await historyOf(office, 'driver', group))
})

test('without the socket, a tap marks a chat read only after showing what has come', async ({
  app,
  office,
}) => {
  const READ = `POST /im/conversations/${DIRECT}/read`
  await openChat(app, 'driver', DIRECT)
  await app.finishLaunch()
  await office.chat.cutOff('driver')
  await office.chat.expectSockets('driver', 0)
  await office.chat.send('driver2', DIRECT, '还没看到')
  const marks = app.calls(READ).length
  const history = await app.hold(`GET /im/conversations/${DIRECT}/messages`)
  await messageRows(app).last().click()
  await history.arrived
  expect(app.calls(READ)).toHaveLength(marks)
  history.release()
  await expect(bubble(app)).toHaveText('还没看到')
  await expect.poll(() => app.calls(READ).length).toBe(marks + 1)
})
