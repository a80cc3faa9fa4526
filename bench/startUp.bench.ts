/*
 * Measures what starting the app costs: the size of its files, then the time from an empty browser
 * to the login page and to the first order card. Times are divided by those of the floor app, a
 * bare page with one field, so the budgets are multiples and not milliseconds. Each of the 11
 * rounds launches the floor and both builds.
 */
import { currentStage } from '../e2e/support/globalSetup.ts'
import { App } from '../e2e/support/app.ts'
import { test } from '../e2e/support/index.ts'
import { BLANK_PAGE } from '../e2e/support/stage.ts'
import { measureStartUp } from '../scripts/startUpSize.ts'
import { repeat, report, reportRatio } from './support/results.ts'
import { pause, timeLaunch } from './support/stopwatch.ts'

/**
 * The floor app's field has the same name, so one selector ends the clock on either site.
 */
const LOGIN_FIELD = 'input[name=username]'

test('start-up size', async () => {
  for (const { name, total, budget } of await measureStartUp())
    report({ work: `${name}, gzip`, value: total, budget, unit: 'kB' })
})

test('cold start', async ({ browser, office }) => {
  const { floor, shipped, full } = currentStage().sites

  /** Every launch has a browser profile of its own: no file is cached and no code is compiled. */
  async function launch(origin: string, until: string, prepare?: (app: App) => Promise<void>) {
    const page = await browser.newPage({ baseURL: origin })
    // Puts the page on the site's origin without starting the app, so that `prepare` can sign in
    // there first.
    await page.goto(BLANK_PAGE)
    await prepare?.(new App(page, office))
    await pause(page)
    // Closes the page even when the launch fails, so it does not burden the next one.
    return timeLaunch(page, '/', until).finally(() => page.close())
  }

  // The awaits run in order, so the two launches never overlap.
  const launchBothWays = async (origin: string) => ({
    login: await launch(origin, LOGIN_FIELD),
    orders: await launch(origin, '[data-top] article', (app) => app.signIn('driver')),
  })

  // In turns, so that a busy moment of the computer falls on all alike.
  const runs = await repeat(11, async () => ({
    floor: await launch(floor.origin, LOGIN_FIELD),
    off: await launchBothWays(shipped.origin),
    on: await launchBothWays(full.origin),
  }))
  const floorTimes = runs.map((run) => run.floor)
  // "Off" is the shipped build and "on" the full one; both are held against the same floor times.
  for (const switches of ['off', 'on'] as const) {
    const times = (name: 'login' | 'orders') => runs.map((run) => run[switches][name])
    reportRatio(`Cold start to the login page, switches ${switches}`, times('login'), floorTimes, 1.75)
    reportRatio(`Cold start to the first order card, switches ${switches}`, times('orders'), floorTimes, 3)
  }
})
