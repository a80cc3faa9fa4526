/*
 * Times how fast a new message lifts a conversation from the bottom of a list of 500 to the top.
 * The list is first scrolled until all rows are loaded, then brought back to its start, and nine
 * messages go to nine different groups.
 */
import { chatRows, CONVERSATION_LIST } from '../e2e/support/conversations.ts'
import { expect, test } from '../e2e/support/index.ts'
import { scrollToEnd } from '../e2e/support/screen.ts'
import { repeat, reportTimes } from './support/results.ts'
import { slowed, timeFrame, watchSockets } from './support/stopwatch.ts'

const ROWS = 500

test.use({ build: 'full' })

test('conversations', async ({ app, office, page }) => {
  // The oldest first, so each message brings a row from the very bottom. One more is seeded.
  const groups = await office.chat.seedGroups(['driver3', 'manager'], { count: ROWS - 1 })
  await watchSockets(page)
  await app.openAs('driver3', CONVERSATION_LIST)
  await office.chat.expectSockets('driver3')
  // One scroll may load only part of the list, so scrolling and counting are retried together
  // until all rows are there.
  await expect(async () => {
    await scrollToEnd(app)
    expect(await chatRows(app).count()).toBe(ROWS)
  }).toPass()
  await chatRows(app).first().scrollIntoViewIfNeeded()

  // Each run waits for an unread mark one row further down. Before the third message rows 1 and 2
  // are already unread, so only row 3 turning unread shows that the third conversation has moved
  // up.
  const times = await slowed(page, () =>
    repeat(9, (index) =>
      timeFrame(
        page,
        () => office.chat.send('manager', groups[index] ?? 0, '新消息'),
        `.conversation-row:nth-child(${index + 1}) [data-unread]`,
      ),
    ),
  )
  reportTimes('A message reorders 500 conversations', times, 100)
})
