// npm run screenshot -- [--as driver] [--lang zh,en] [--full] [--out folder] /pages/order/index …
import { parseArgs } from 'node:util'
import { expect } from '@playwright/test'
import type { App } from '../../e2e/support/app.ts'
import { phone } from '../../e2e/support/phone.ts'
import { demoAccounts, type AccountName } from '../../sandbox/core/staff.ts'
import { capture, onPhones, openLoaded } from './studio.ts'

const { values: options, positionals: routes } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string' },
    lang: { type: 'string', default: 'zh' },
    full: { type: 'boolean', default: false },
    out: { type: 'string', default: '.cache/shots' },
  },
})

/**
 * The check of own keys refuses inherited names such as `constructor`.
 */
const isAccount = (name: string): name is AccountName => Object.hasOwn(demoAccounts, name)
const account = options.as
// No route or an unknown account prints the usage and exits with 2, before `onPhones` builds
// anything.
if (routes.length === 0 || (account !== undefined && !isAccount(account))) {
  const accounts = Object.keys(demoAccounts).join('|')
  console.error(
    `Usage: npm run screenshot -- [--as ${accounts}] [--lang zh,en] [--full] [--out folder] ROUTE…`,
  )
  process.exit(2)
}

/** A page scrolls inside its frame, so the window has to grow to show all of it. */
async function growToContent(app: App) {
  // Measures how much the fullest scroller hides, so that one growth of the window is enough for
  // every scroller found. Without any scroller the result is 0 and the height stays.
  const hidden = await app.screen.evaluate((screen) =>
    Math.max(
      0,
      ...[...screen.querySelectorAll('*')]
        .filter((element) => /auto|scroll/.test(getComputedStyle(element).overflowY))
        .map((scroller) => scroller.scrollHeight - scroller.clientHeight),
    ),
  )
  // Counts from the phone's normal height, which the window has at this point because the loop
  // below resets it before each route.
  await app.page.setViewportSize({ ...phone.viewport, height: phone.viewport.height + hidden })
  // Photos are fetched when they come near the view.
  await expect(app.screen.locator('.image-box:is(.is-far, .is-loading:has([src]))')).toHaveCount(0)
}

// The callback runs once for each language with a new app, so the sign-in belongs inside it.
await onPhones(options.lang.split(','), async (app, language) => {
  if (account) await app.signIn(account)
  for (const route of routes) {
    await app.page.setViewportSize(phone.viewport)
    await openLoaded(app, route)
    if (options.full) await growToContent(app)
    // `/pages/mine/car/manage` becomes `mine-car-manage`. A query stays in the name, so one page
    // with two different ids normally gives two files.
    const name = route.replace(/^\/pages\//, '').replace(/\W+/g, '-')
    await capture(app, `${options.out}/${name}.${language}.png`)
  }
})
