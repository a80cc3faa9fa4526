import type { Page } from '@playwright/test'

/** The toasts shown from the next start on. A busy machine can miss one that it merely looks for. */
export async function watchToasts(page: Page): Promise<string[]> {
  const shown: string[] = []
  await page.exposeFunction('noteToast', (text: string) => shown.push(text))
  await page.addInitScript(() => {
    let last: string | undefined
    new MutationObserver(() => {
      const text = document.querySelector('[data-toast]')?.textContent.trim()
      if (text && text !== last) Reflect.get(window, 'noteToast')(text)
      last = text
    }).observe(document, { subtree: true, childList: true, characterData: true })
  })
  return shown
}
