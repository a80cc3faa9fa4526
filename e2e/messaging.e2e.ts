import type { Message } from '../sandbox/im/records.ts'
import { chats } from './support/chat.ts'
import { expectBadge } from './support/conversations.ts'
import { expect, test } from './support/index.ts'
import { submitLogin } from './support/login.ts'
import type { TestOffice } from './support/office.ts'
import { answerDialog, confirm, tap } from './support/screen.ts'

const MINE = '/pages/mine/index'
/** Two customers wait for support, and `driver3` has read all their chats. */
const WAITING = 2

test.beforeEach(async ({ office }) => {
  // Without reminders, which count on the same badge.
  for (const account of ['driver', 'driver3'] as const)
    await office.setRights(account, { permissions: ['system:message:menu', 'system:order:query'] })
})

test('messages raise the tab and app badges once each, through hostile frames and a lost socket', async ({
  app,
  office,
  page,
}) => {
  await page.addInitScript(() => {
    navigator.setAppBadge = async (count) => void (document.documentElement.dataset.badge = String(count))
  })
  await office.chat.send('manager', chats.dispatch, '启动之前')
  await app.openAs('driver3', MINE)
  await office.chat.expectSockets('driver3')
  await expect.poll(() => app.calls('GET /im/conversations').length).toBeGreaterThan(1)
  await expectBadge(app, WAITING + 1)

  const message = await office.chat.send('manager', chats.dispatch, '在吗')
  await expectBadge(app, WAITING + 2)
  const again = { type: 'message', conversationId: chats.dispatch, message }
  for (const frame of [again, '{"type":', 'null', { type: 'surprise' }, { ...again, message: [] }])
    await office.chat.push('driver3', frame)
  await office.chat.push('driver3', { type: 'error', msg: '稍后再试' }, { isBinary: true })
  await app.expectToast('稍后再试')
  await expectBadge(app, WAITING + 2)

  await office.chat.cutOff('driver3')
  await office.chat.send('manager', chats.dispatch, '断线期间')
  await office.chat.restore()
  await office.chat.expectSockets('driver3')
  await expectBadge(app, WAITING + 3)
  await expect(page.locator('html')).toHaveAttribute('data-badge', `${WAITING + 3}`)
})

const QUEUE = 'im_ws_message_queue_v1_4'
const UNSENT = 'im_unsent_files_v1_4'

const queued = (content: string) => ({
  [QUEUE]: [
    JSON.stringify({ type: 'text', conversationId: chats.notices, content, clientMsgId: `4_${content}` }),
  ],
})

function unsentPhoto() {
  const photo = { id: '4_photo', clientMsgId: '4_photo', sendTimeMs: Date.now() }
  return { [UNSENT]: [{ conversationId: chats.notices, message: photo }] }
}

const receivedBy = (office: TestOffice) => async () =>
  (await office.rows<Message>('messages'))
    .filter(({ clientMsgId }) => clientMsgId)
    .map(({ content }) => content)

test('a queued message goes out at the next launch, and a logout leaves nothing for the next user', async ({
  app,
  office,
}) => {
  const received = receivedBy(office)
  await app.signIn('driver')
  await app.seedStorage(queued('sent'))
  await app.open(MINE)
  await expect.poll(received).toEqual(['sent'])

  await app.seedStorage({ ...queued('abandoned'), ...unsentPhoto() })
  await office.chat.cutOff('driver')
  await app.open(MINE)
  await expectBadge(app, WAITING + 4)
  await tap(app, '退出登录')
  await answerDialog(app, '确定')
  await app.expectRoute('/pages/login')
  expect([await app.stored(QUEUE), await app.stored(UNSENT)]).toEqual([[], undefined])

  await office.chat.restore()
  await app.fail('GET /im/conversations', 'abort')
  await submitLogin(app, office.credentials('driver3'))
  await office.chat.expectSockets('driver3')
  await expectBadge(app, WAITING)
  await office.chat.expectSockets('driver', 0)
  expect(await received()).toEqual(['sent'])
})

test('what an expired session left unsent waits for its own user', async ({ app, office }) => {
  const received = receivedBy(office)
  await app.signIn('driver')
  await app.seedStorage({ ...queued('kept'), ...unsentPhoto() })
  await office.endSessions()
  await app.open(MINE)
  await confirm(app, '登录状态已过期，您可以继续留在该页面，或者重新登录')

  await app.expectRoute('/pages/login')
  await submitLogin(app, office.credentials('driver3'))
  await office.chat.expectSockets('driver3')
  await app.settle()
  expect(await received()).toEqual([])

  await tap(app, '我的')
  await tap(app, '退出登录')
  await answerDialog(app, '确定')
  await app.expectRoute('/pages/login')
  await submitLogin(app, office.credentials('driver'))
  await expect.poll(received).toEqual(['kept'])
  expect(await app.stored(UNSENT)).toHaveLength(1)
})
