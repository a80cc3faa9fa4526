/*
 * Times the order list in use: a tap from a card to its detail, then scrolling and growing a list
 * of 500 cards. The manager is signed in before each test. The scrolling helpers run inside the
 * page on its main element, and the list grows by being scrolled to its end.
 */
import type { App } from '../e2e/support/app.ts'
import { expect, test } from '../e2e/support/index.ts'
import { addFreeOrders } from '../e2e/support/orders.ts'
import { ORDER_LIST } from '../e2e/support/pages.ts'
import { cards } from '../e2e/support/screen.ts'
import { repeat, reportLongTasks, reportTimes } from './support/results.ts'
import { flingToTop, longTasksDuring, pause, slowed, timeScroll, timeTap } from './support/stopwatch.ts'

/**
 * Nothing in the body may still be marked as loading, and the top page must be the order detail
 * with a dl in it, so a placeholder does not stop the clock.
 */
const DRAWN_DETAIL = 'body:not(:has([data-loading])) [data-top][data-page$=orderDetail] dl'

const scroller = (app: App) => app.screen.locator('main')

/**
 * Stops `short` pixels before the end. The value is passed in as an argument because the callback
 * runs in the browser, where it cannot reach variables of this file.
 */
const scrollToEnd = (app: App, short = 0) =>
  scroller(app).evaluate(
    (list, short) => list.scrollTo(0, list.scrollHeight - list.clientHeight - short),
    short,
  )

/**
 * Scrolls once per frame until enough cards exist. It never ends by itself if the office has fewer
 * orders than `count`.
 */
const loadCards = (app: App, count: number) =>
  scroller(app).evaluate(async (list, count) => {
    while (list.querySelectorAll('article').length < count) {
      list.scrollTo(0, list.scrollHeight)
      await new Promise(requestAnimationFrame)
    }
  }, count)

test.beforeEach(({ app }) => app.signIn('manager'))

test('order detail', async ({ app, page }) => {
  // The first tap after a launch, which is the slowest.
  const times = await repeat(7, async () => {
    // Opens the app anew in each run, so that every sample is a first tap.
    await app.open(ORDER_LIST)
    const link = cards(app).first().getByRole('link')
    await link.waitFor()
    await pause(page, 300)
    return slowed(page, () => timeTap(link, DRAWN_DETAIL))
  })
  reportTimes('Tap on an order card to its drawn detail', times, 200)
})

test('long order list', async ({ app, office, page }) => {
  await addFreeOrders(office, 300)
  await app.open(ORDER_LIST)
  await loadCards(app, 500)
  const listed = page.locator('article')
  // Makes sure that loading stopped at the number named in the titles. More orders must remain, as
  // each of the nine runs below appends a page.
  await expect(listed).toHaveCount(500)

  await slowed(page, async () => {
    reportLongTasks(
      'Scrolling 500 order cards',
      await longTasksDuring(page, () => flingToTop(scroller(app))),
      50,
    )

    const times = await repeat(9, async () => {
      // Just short of where the list asks for more.
      await scrollToEnd(app, 500)
      await pause(page)
      // Marks the cards already there, so the clock stops at the first card that the scroll
      // brought.
      await listed.evaluateAll((all) => all.forEach((card) => card.setAttribute('data-seen', '')))
      return timeScroll(page, () => scrollToEnd(app), 'article:not([data-seen])')
    })
    reportTimes('Appending a page to them', times, 150)
  })
})
