/*
 * Checks that a conversation list longer than one page of the server shows every conversation
 * once, whatever happens between two pages. The office is seeded with 131 conversations, so that a
 * second page is always needed, and seats are changed there directly to fold, pin or mark them.
 * The steps of the second test share one office, so the expected counts build on each other.
 */
import { demoAccounts } from '../sandbox/core/staff.ts'
import type { Conversation, Member } from '../sandbox/im/records.ts'
import { chatRows, CONVERSATION_LIST, filterBy, swipeTo } from './support/conversations.ts'
import { expect, test } from './support/index.ts'
import type { TestOffice } from './support/office.ts'
import { answerDialog, buttonWith, pullDown, scrollToEnd } from './support/screen.ts'

// The server gives a hundred conversations a page.
const LIST_CALL = 'GET /im/conversations'
/** One is there from the start. */
const ALL = 131

const seed = (office: TestOffice) => office.chat.seedGroups(['driver3', 'manager'], { count: ALL - 1 })

/** Changes the driver's own place in conversations, behind the app's back. */
async function changeSeats(office: TestOffice, ids: number[], fields: Partial<Member>) {
  for (const { id, members } of await office.rows<Conversation>('conversations')) {
    if (!ids.includes(id)) continue
    // The patch replaces the whole list of members, so the others are passed on unchanged.
    const change = (one: Member) => (one.userId === demoAccounts.driver3.id ? { ...one, ...fields } : one)
    await office.patch('conversations', id, { members: members.map(change) })
  }
}

test('pages are read on for as long as folded groups or a filter leave few rows', async ({ app, office }) => {
  const [oldest = 0, ...others] = await seed(office)
  // The one unread conversation is the oldest, beyond the first hundred, so the filter finds it
  // only if reading goes on.
  await changeSeats(office, [oldest], { isMarkedUnread: true })
  await app.openAs('driver3', CONVERSATION_LIST)
  await filterBy(app, '未读')
  // The word boundary keeps 群聊 10 and the like from matching.
  await expect(chatRows(app)).toHaveText([/群聊 1\b/])

  // The newest 95 are folded away, which leaves a first page of 100 with five rows. All 36
  // unfolded ones must appear without scrolling.
  await changeSeats(office, others.slice(-95), { isFolded: true })
  await app.open(CONVERSATION_LIST)
  await expect(buttonWith(app, '折叠群聊')).toContainText('共 95 个群聊')
  await expect(chatRows(app)).toHaveCount(ALL - 95)
})

test('no conversation falls between two pages', async ({ app, office }) => {
  const [oldest = 0, second = 0] = await seed(office)
  // Pinning brings the oldest onto the first page; unpinning it later sends it back across the
  // boundary.
  await changeSeats(office, [oldest], { isPinned: true })

  async function openFirstPage() {
    await app.openAs('driver3', CONVERSATION_LIST)
    await expect(chatRows(app)).toHaveCount(100)
    await app.finishLaunch()
  }

  await test.step('when the end is reached during a reload', async () => {
    await openFirstPage()
    // Holds the reload's first page, so that the end of the list is reached while the reload is
    // still running.
    const reload = await app.hold(LIST_CALL, { times: 1 })
    await pullDown(app)
    await reload.arrived
    await scrollToEnd(app)
    reload.release()
    await expect(chatRows(app)).toHaveCount(ALL)
  })

  await test.step('when one has a message while the phone is cut off, and another device takes it', async () => {
    await openFirstPage()
    await office.chat.expectSockets('driver3')
    await office.chat.cutOff('driver3')
    await office.chat.send('manager', second, '有人吗')
    // Nothing is left to deliver on reconnecting, so the phone has to learn of the message from
    // the list itself.
    await changeSeats(office, [second], { undelivered: [] })
    await office.chat.restore()
    await expect(chatRows(app, '有人吗')).toBeVisible({ timeout: 20_000 })
  })

  await test.step('when one before the boundary is unpinned, and another hidden', async () => {
    await swipeTo(chatRows(app).first(), '取消置顶')
    await app.expectToast('已取消置顶')
    await swipeTo(chatRows(app, '群聊 130'), '隐藏')
    await answerDialog(app, '确定')
    await app.expectToast('已隐藏')
    await scrollToEnd(app)
    await expect(chatRows(app)).toHaveCount(ALL - 1)
  })

  await test.step('when a new one has its first message', async () => {
    const [newGroup = 0] = await office.chat.seedGroups(['driver3', 'manager'])
    await office.chat.send('manager', newGroup, '新的群')
    await expect(chatRows(app, '新的群')).toHaveCount(1)
    // One was hidden and one is new, so 130 becomes 131 again.
    await expect(chatRows(app)).toHaveCount(ALL)
  })
})
