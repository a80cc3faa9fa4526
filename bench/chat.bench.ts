import type { Page } from '@playwright/test'
import {
  composerField,
  messageList,
  messageRows,
  openChat,
  scrollMessages,
} from '../e2e/support/chatSteps.ts'
import { expect, test } from '../e2e/support/index.ts'
import { button } from '../e2e/support/screen.ts'
import { reportHeapGrowth } from './support/heap.ts'
import { repeat, reportLongTasks, reportTimes } from './support/results.ts'
import { flingToTop, longTasksDuring, pause, slowed, timeKey, timeTap } from './support/stopwatch.ts'

const LIST = '/pages/message/index'
const GROUP = '成田 配車チーム'

test.use({ build: 'full' })

/** Without locators, whose code would be counted in the page's heap. */
const visitChat = (page: Page) =>
  page.evaluate(async (name) => {
    const find = (selector: string) => [...document.querySelectorAll<HTMLElement>(`[data-top] ${selector}`)]
    const row = () => find('button').find(({ textContent }) => textContent.includes(name))
    while (!row()) await new Promise(requestAnimationFrame)
    row()?.click()
    while (find('.bubble').length === 0) await new Promise(requestAnimationFrame)
    await new Promise((resolve) => requestIdleCallback(resolve))
    history.back()
    while (find('.bubble').length > 0) await new Promise(requestAnimationFrame)
  }, GROUP)

test('opening a chat', async ({ app, page }) => {
  await app.signIn('manager')
  const times = await repeat(7, async () => {
    await app.open(LIST)
    const row = app.screen.getByText(GROUP)
    await row.waitFor()
    await pause(page, 300)
    return slowed(page, () => timeTap(row, '[data-top] .bubble'))
  })
  reportTimes('Tap on a conversation to its newest messages', times, 250)
})

test('long chat', async ({ app, office, page }) => {
  const [chatId = 0] = await office.chat.seedGroups(['manager', 'driver', 'driver2'], { messages: 1000 })
  await openChat(app, 'manager', chatId)

  await slowed(page, async () => {
    const pages = await repeat(9, async () => {
      await page.locator('[role=log][aria-busy=false]').waitFor()
      await scrollMessages(app, 'top')
      await messageRows(app).evaluateAll((all) => all.forEach((row) => row.setAttribute('data-seen', '')))
      return timeTap(button(app, '加载更多'), '.message-row:not([data-seen])')
    })
    reportTimes('The first rows of an older page, up to 1,000', pages, 150)

    await page.locator('[role=log][aria-busy=false]').waitFor()
    await button(app, '回到底部').click()
    await composerField(app).click()
    reportTimes('A keystroke below them', await repeat(15, () => timeKey(page, 'a')), 50)
    reportLongTasks('Scrolling them', await longTasksDuring(page, () => flingToTop(messageList(app))), 50)

    await button(app, '回到底部').click()
    const arrivals = await longTasksDuring(page, async () => {
      const send = (index: number) => office.chat.send('driver', chatId, `新 ${index}`)
      await repeat(200, (index) => Promise.all([send(index), pause(page, 10)]))
      await page.waitForFunction(() => document.querySelectorAll('.message-row').length === 1200)
    })
    reportLongTasks('200 more arriving in 2 s', arrivals, 100)
  })
  await expect(messageRows(app).last()).toBeInViewport()
})

test('chat heap', async ({ app, page }) => {
  await app.signIn('manager')
  await page.goto(`/#${LIST}`)
  await reportHeapGrowth(page, 'a chat', () => visitChat(page))
})
