import type { Page } from '@playwright/test'

/**
 * What a system text size does in Android's web view: every letter and every line grows, and no box does, not even one
 * whose size is given in `em`.
 */
export function enlargeText(page: Page, percent: number) {
  const grow = (css: string) =>
    css
      .replace(/(text-size-adjust: ?)100%/g, `$1${percent}%`)
      .replace(/line-height:[^;}]+/g, (declaration) =>
        declaration.replace(/([\d.]+)px/g, (_, size: string) => `${(Number(size) * percent) / 100}px`),
      )
  return page.route('**/*.css', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: grow(await response.text()) })
  })
}
