/*
 * Extends Playwright's test with an office and the phones that work in it. The build option picks
 * the site's address, and the office is created once midnight is out of the way. All phones of a
 * test share that office, and each one runs through the same routine: set up, hand over to the
 * test, then check for uncaught errors.
 */
import { setTimeout } from 'node:timers/promises'
import { test as base, expect, type Browser, type Page } from '@playwright/test'
import { dayText } from '../../sandbox/core/time.ts'
import { App } from './app.ts'
import { currentStage } from './globalSetup.ts'
import { hasHands, replaceClicks, replaceMouse } from './hands.ts'
import { TestOffice } from './office.ts'
import type { BuildName } from './stage.ts'

export { expect }

export interface Options {
  build: BuildName
  /** The record searches the page at every change, which a measurement must not pay for. */
  recordsToasts: boolean
}

interface Fixtures {
  office: TestOffice
  app: App
  /** Another phone, for another member of the same firm. */
  secondApp: App
  thirdApp: App
}

async function runApp(
  page: Page,
  office: TestOffice,
  use: (app: App) => Promise<void>,
  recordsToasts = true,
) {
  if (hasHands) await replaceMouse(page)
  const app = new App(page, office)
  if (recordsToasts) await app.toasts.start()
  await use(app)
  // Handlers still running when the test ends may fail, and those errors are ignored.
  await page.unrouteAll({ behavior: 'ignoreErrors' })
  expect(app.errors, 'uncaught errors in the page').toEqual([])
}

async function runOtherPhone(browser: Browser, office: TestOffice, use: (app: App) => Promise<void>) {
  const context = await browser.newContext()
  // This context is opened by hand, so it is closed here even if the test or the error check
  // fails.
  await runApp(await context.newPage(), office, use).finally(() => context.close())
}

const MIDNIGHT_MARGIN_MS = 60_000

/** The seeds are dated from today, so a journey must begin and end on the same day. */
async function passMidnight() {
  // Midnight is taken at +09:00, whatever the computer's time zone. With 30 seconds left, this
  // waits 31 and starts on the new day.
  const timeLeft = Date.parse(`${dayText(1)}T00:00+09:00`) - Date.now()
  if (timeLeft > MIDNIGHT_MARGIN_MS) return
  await setTimeout(timeLeft + 1000)
}

export const test = base.extend<Options & Fixtures, { hasHands: boolean }>({
  build: ['full', { option: true }],
  recordsToasts: [true, { option: true }],
  hasHands: [
    async ({ browser }, use) => {
      // The replacement lasts for the whole process, hence the worker scope: it must not wrap
      // itself again for every test.
      if (hasHands) await replaceClicks(browser)
      await use(hasHands)
    },
    { scope: 'worker', auto: true },
  ],
  baseURL: ({ build }, use) => use(currentStage().sites[build].origin),
  office: [
    async ({ build: _build }, use) => {
      // The wait can take 61 seconds, so this fixture has its own limit of 120.
      await passMidnight()
      await use(await TestOffice.create(currentStage().sandbox))
    },
    { timeout: 2 * MIDNIGHT_MARGIN_MS },
  ],
  app: [({ page, office, recordsToasts }, use) => runApp(page, office, use, recordsToasts), { auto: true }],
  secondApp: ({ browser, office }, use) => runOtherPhone(browser, office, use),
  thirdApp: ({ browser, office }, use) => runOtherPhone(browser, office, use),
})
