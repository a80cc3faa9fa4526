/*
 * Measures a chat in three ways: opening it from the list, working in one of 1,000 messages, and
 * the heap left after many visits. The long chat is one chain of steps, each starting where the
 * last left the list: older pages are prepended until all messages are there, then come typing,
 * scrolling and a burst of arrivals. Times and long tasks are taken inside slowed, while the heap
 * run drives the page with plain DOM code.
 */
import { setTimeout } from 'node:timers/promises'
import type { Page } from '@playwright/test'
import {
  composerField,
  distanceToEnd,
  messageList,
  messageRows,
  openChat,
  scrollMessages,
} from '../e2e/support/chatSteps.ts'
import type { App } from '../e2e/support/app.ts'
import { expect, test } from '../e2e/support/index.ts'
import { button } from '../e2e/support/screen.ts'
import { reportHeapGrowth } from './support/heap.ts'
import { repeat, report, reportLongTasks, reportTimes } from './support/results.ts'
import { flingToTop, longTasksDuring, pause, slowed, timeKey, timeTap } from './support/stopwatch.ts'

const LIST = '/pages/message/index'
const GROUP = '成田 配車チーム'

test.use({ build: 'full' })

/** Without locators, whose code would be counted in the page's heap. */
const visitChat = (page: Page) =>
  page.evaluate(async (name) => {
    // Looks only inside the element marked data-top, so matches elsewhere in the document are
    // ignored.
    const find = (selector: string) => [...document.querySelectorAll<HTMLElement>(`[data-top] ${selector}`)]
    const row = () => find('button').find(({ textContent }) => textContent.includes(name))
    while (!row()) await new Promise(requestAnimationFrame)
    row()?.click()
    while (find('.bubble').length === 0) await new Promise(requestAnimationFrame)
    // Lets the chat finish its deferred work before it is left again.
    await new Promise((resolve) => requestIdleCallback(resolve))
    history.back()
    // The visit ends only when the bubbles are gone, so the next one starts from the list.
    while (find('.bubble').length > 0) await new Promise(requestAnimationFrame)
  }, GROUP)

/**
 * prependPage marks the rows already there, so this finds only rows that came after its tap.
 */
const NEW_ROW = '.message-row:not([data-seen])'
const ALL_DRAWN = '[role=log][aria-busy=false]'

/** Times one more page up to `until`; also gives the long tasks until it is whole, and how far the first row moved. */
async function prependPage(app: App, until: string) {
  await scrollMessages(app, 'top')
  // A second tap in one place counts only on what has lain there for a moment.
  await pause(app.page, 500)
  // Must come before the tap: both the end of the clock and the anchor depend on these marks.
  await messageRows(app).evaluateAll((all) => all.forEach((row) => row.setAttribute('data-seen', '')))
  // The first match in document order is the topmost of the old messages; older rows that arrive
  // above it carry no mark.
  const anchorTop = () =>
    app.page.evaluate(() => document.querySelector('[data-seen] [id]')?.getBoundingClientRect().top ?? NaN)
  const before = await anchorTop()
  let time = NaN
  // The clock stops at `until`, but long tasks are collected until the whole page is drawn, so the
  // time has to leave the callback through an outer variable.
  const longTasks = await longTasksDuring(app.page, async () => {
    time = await timeTap(button(app, '加载更多'), until)
    await app.page.locator(ALL_DRAWN).waitFor()
  })
  return { time, longTasks, drift: Math.abs((await anchorTop()) - before) }
}

test('opening a chat', async ({ app, office, page }) => {
  await app.signIn('manager')
  const times = await repeat(7, async () => {
    await app.open(LIST)
    const row = app.screen.getByText(GROUP)
    await row.waitFor()
    // Wait for the socket and a short rest, so that work left over from the launch does not fall
    // into the timed tap.
    await office.chat.expectSockets('manager')
    await pause(page, 300)
    const time = await slowed(page, () => timeTap(row, '[data-top] .bubble'))
    expect(await distanceToEnd(app)).toBeLessThanOrEqual(1)
    return time
  })
  reportTimes('Tap on a conversation to its messages at the bottom', times, 250)
})

test('long chat', async ({ app, office, page }) => {
  const [chatId = 0] = await office.chat.seedGroups(['manager', 'driver', 'driver2'], { messages: 1000 })

  // Once to the rows that the user can scroll to next, once to the last of the page's hundred.
  for (const [work, until, budget] of [
    ['Prepending an older page: its first screen', NEW_ROW, 150],
    ['Prepending an older page: all 100 rows', `${ALL_DRAWN} ${NEW_ROW}`, 600],
  ] as const) {
    await openChat(app, 'manager', chatId)
    // Nine pages of 100 on top of the first 100 bring the chat to its 1,000 messages, which the
    // count after the loop checks. A change to the seed or the page size must change the nine too.
    const pages = await slowed(page, () => repeat(9, () => prependPage(app, until)))
    const [times, drifts] = [pages.map(({ time }) => time), pages.map(({ drift }) => drift)]
    reportTimes(work, times, budget)
    // Long tasks and drift are reported once, from the pass that times the whole page.
    if (until === NEW_ROW) continue
    const longTasks = pages.flatMap((one) => one.longTasks)
    reportLongTasks('Meanwhile', longTasks, 50)
    report({ work: 'The anchor moves', value: Math.max(...drifts), budget: 1, unit: 'px' })
  }
  await expect(messageRows(app)).toHaveCount(1000)

  await slowed(page, async () => {
    await button(app, '回到底部').click()
    await composerField(app).click()
    reportTimes('Keystroke below 1,000 messages', await repeat(15, () => timeKey(page, 'a')), 50)
    reportLongTasks('Scrolling them', await longTasksDuring(page, () => flingToTop(messageList(app))), 50)

    // The fling left the list at the top; arrivals are to be measured at the bottom.
    await button(app, '回到底部').click()
    const arrivals = await longTasksDuring(page, async () => {
      // By the clock: a slow answer to one must not put off the next.
      const send = (index: number) =>
        setTimeout(index * 10).then(() => office.chat.send('driver', chatId, `新 ${index}`))
      // The sends start 10 ms apart, the last after 1,990 ms. The wait that follows expects 1,000
      // + 200 = 1,200 rows, so the long tasks cover the drawing of them all.
      await Promise.all(Array.from({ length: 200 }, (_, index) => send(index)))
      await page.waitForFunction(() => document.querySelectorAll('.message-row').length === 1200)
    })
    reportLongTasks('200 more arriving in 2 s', arrivals, 100)
  })
  // The list must have followed the new messages down to the last one.
  await expect(messageRows(app).last()).toBeInViewport()
})

test('chat heap', async ({ app, page }) => {
  await app.signIn('manager')
  // The page is loaded once for all visits, since a reload would start a fresh heap and hide any
  // growth.
  await page.goto(`/#${LIST}`)
  await reportHeapGrowth(page, 'a chat', () => visitChat(page))
})
