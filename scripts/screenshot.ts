// npm run screenshot -- [--as driver] [--lang zh,en] [--full] [--out folder] /pages/order/index …
import { parseArgs } from 'node:util'
import { chromium, expect, type Page } from '@playwright/test'
import { App } from '../e2e/support/app.ts'
import { TestOffice } from '../e2e/support/office.ts'
import { launchOptions, phone } from '../e2e/support/phone.ts'
import { buildApp, openStage } from '../e2e/support/stage.ts'
import { demoAccounts, type AccountName } from '../sandbox/core/staff.ts'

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
 * Looks at own keys only, so an inherited name such as `toString` is not taken for an account. It
 * also narrows the type for `signIn`.
 */
const isAccount = (name: string): name is AccountName => Object.hasOwn(demoAccounts, name)
const account = options.as
// Wrong arguments end the run here, before a browser or a build is started.
if (routes.length === 0 || (account !== undefined && !isAccount(account))) {
  const accounts = Object.keys(demoAccounts).join('|')
  console.error(
    `Usage: npm run screenshot -- [--as ${accounts}] [--lang zh,en] [--full] [--out folder] ROUTE…`,
  )
  process.exit(2)
}

/** A page scrolls inside its frame, so the window has to grow to show all of it. */
async function growToContent(app: App) {
  // Takes the largest hidden height, not the sum: scrollers that hide 300 and 1200 pixels give
  // 1200. The leading 0 covers a screen on which nothing scrolls.
  const hidden = await app.screen.evaluate((screen) =>
    Math.max(
      0,
      ...[...screen.querySelectorAll('*')]
        .filter((element) => /auto|scroll/.test(getComputedStyle(element).overflowY))
        .map((scroller) => scroller.scrollHeight - scroller.clientHeight),
    ),
  )
  await app.page.setViewportSize({ ...phone.viewport, height: phone.viewport.height + hidden })
}

const picturesAreIn = (page: Page) =>
  page.evaluate(() =>
    Promise.allSettled(
      [...document.images].map((image) => {
        // A lazy picture outside the view might not be fetched, and its decoding would then keep
        // the script waiting. A picture that fails to decode does not stop the others, as the
        // promises are settled rather than all required.
        image.loading = 'eager'
        return image.decode()
      }),
    ),
  )

async function shoot(app: App, route: string, lang: string) {
  // Undoes the height that `growToContent` may have left from the route before, since one page
  // serves all routes of a language.
  await app.page.setViewportSize(phone.viewport)
  await app.open(route)
  await app.page.waitForLoadState('networkidle')
  await expect(app.loading).toBeHidden({ timeout: 15_000 })
  if (options.full) await growToContent(app)
  await picturesAreIn(app.page)
  // Turns the route into a flat file name: `/pages/order/index?id=8` becomes `order-index-id-8`,
  // to which the language is added.
  const name = route.replace(/^\/pages\//, '').replace(/\W+/g, '-')
  const path = `${options.out}/${name}.${lang}.png`
  await app.page.screenshot({ path, animations: 'disabled' })
  // Splicing empties the app's list, so the next route prints only the errors thrown since.
  console.log([path, ...app.errors.splice(0)].join('\n  uncaught: '))
}

const { stage, close } = await openStage()
const browser = await chromium.launch(launchOptions)
try {
  await buildApp(stage, 'full')
  const office = await TestOffice.create(stage.sandbox)
  for (const lang of options.lang.split(',')) {
    // Each language gets a page with a browser context of its own, so neither storage nor sign-in
    // carries over. That is why the locale is stored and the account signed in anew on each round.
    const page = await browser.newPage({ ...phone, deviceScaleFactor: 2, baseURL: stage.sites.full.origin })
    const app = new App(page, office)
    await app.seedStorage({ b_app_locale: lang })
    if (account) await app.signIn(account)
    for (const route of routes) await shoot(app, route, lang)
  }
} finally {
  await browser.close()
  close()
}
