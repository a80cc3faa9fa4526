import AxeBuilder from '@axe-core/playwright'
import type { Page } from '@playwright/test'

/** The serious and critical violations that axe finds, one line for each element. */
export async function findBarriers(page: Page, within = 'html') {
  // The toasts' transparent layer covers the screen, and axe judges no contrast beneath another element.
  const unveiling = await page.addStyleTag({ content: '.notice-layer { display: none !important }' })
  // Legacy mode spares a second tab for each check; it only gives up cross-origin frames.
  const axe = new AxeBuilder({ page }).setLegacyMode().options({ resultTypes: ['violations'] })
  const { violations } = await axe.include(within).analyze()
  await unveiling.evaluate((style) => style.parentNode?.removeChild(style))
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html, failureSummary }) => `${id}: ${html}\n${failureSummary}`))
}
