/*
 * Checks that visiting the pick-up form again and again does not make the page's heap grow. One
 * visit goes from the order list to the form and back, driven by DOM code inside the page, and
 * reportHeapGrowth repeats it within a single page load.
 */
import type { Page } from '@playwright/test'
import { test } from '../e2e/support/index.ts'
import { ORDER_LIST } from '../e2e/support/pages.ts'
import { reportHeapGrowth } from './support/heap.ts'

/** Without locators, whose code would be counted in the page's heap. */
const visitForm = (page: Page) =>
  page.evaluate(async () => {
    // Looks again on each animation frame and has no limit of its own, so text that never appears
    // ends only with the test's timeout.
    async function find(selector: string, text: string) {
      for (;;) {
        const all = document.querySelectorAll<HTMLElement>(`[data-top] ${selector}`)
        const found = [...all].find(({ textContent }) => textContent.includes(text))
        if (found) return found
        await new Promise(requestAnimationFrame)
      }
    }
    const opener = await find('[aria-label=MV260841001] button', '确认取车')
    opener.click()
    // This checkbox shows that the form is drawn; going back sooner would measure half a visit.
    await find('[role=checkbox]', 'チャイルドシート')
    await new Promise((resolve) => requestIdleCallback(resolve))
    history.back()
    await find('article', '')
  })

test('heap', async ({ app, page }) => {
  await app.signIn('driver')
  await page.goto(`/#${ORDER_LIST}`)
  await reportHeapGrowth(page, 'the pick-up form', () => visitForm(page))
})
