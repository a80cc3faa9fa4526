import type { Page } from '@playwright/test'

/** The routes that come to the top from now on, across reloads and be it for a single frame. */
export async function watchDrawnPages(page: Page): Promise<Set<string>> {
  const drawn = new Set<string>()
  page.on('console', (message) => {
    const route = /^\[drawn\] (.+)/.exec(message.text())?.[1]
    if (route) drawn.add(route)
  })
  await page.addInitScript(() => {
    let last: string | undefined
    new MutationObserver(() => {
      const tops = document.querySelectorAll<HTMLElement>('[data-page][data-top]')
      for (const { dataset } of tops)
        if (dataset.page !== last) console.debug(`[drawn] ${(last = dataset.page)}`)
    }).observe(document, { subtree: true, childList: true, attributeFilter: ['data-top'] })
  })
  return drawn
}
