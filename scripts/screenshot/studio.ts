import { chromium, expect } from '@playwright/test'
import { App } from '../../e2e/support/app.ts'
import { TestOffice } from '../../e2e/support/office.ts'
import { launchOptions, phone } from '../../e2e/support/phone.ts'
import { buildApp, openStage } from '../../e2e/support/stage.ts'

/** Builds the app, seeds a back office, and hands `work` one phone for each language in turn. */
export async function onPhones(languages: string[], work: (app: App, language: string) => Promise<void>) {
  const { stage, close } = await openStage()
  const browser = await chromium.launch(launchOptions)
  try {
    await buildApp(stage, 'full')
    const office = await TestOffice.create(stage.sandbox)
    for (const language of languages) {
      const page = await browser.newPage({ ...phone, deviceScaleFactor: 2, baseURL: stage.sites.full.origin })
      const app = new App(page, office)
      await app.seedStorage({ b_app_locale: language })
      await work(app, language)
    }
  } finally {
    await browser.close()
    close()
  }
}

export async function openLoaded(app: App, route: string) {
  await app.open(route)
  await app.page.waitForLoadState('networkidle')
  await expect(app.loading).toBeHidden({ timeout: 15_000 })
}

/** Waits for the pictures on the page; prints the path and whatever the page has thrown. */
export async function capture({ page, errors }: App, path: string) {
  await page.evaluate(() =>
    Promise.allSettled(
      [...document.images].map((image) => {
        image.loading = 'eager'
        return image.decode()
      }),
    ),
  )
  await page.screenshot({ path, animations: 'disabled' })
  console.log([path, ...errors.splice(0)].join('\n  uncaught: '))
}
