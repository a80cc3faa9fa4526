import { expect, type Page } from '@playwright/test'

/** Draws a wave along the longer side of the signature board on screen, without confirming it. */
export async function drawSignature(page: Page) {
  const board = page.getByRole('img', { name: /^(签名板|署名パッド|Signature pad)$/ })
  await expect(board).toHaveAttribute('aria-busy', 'false')
  // Also waits for the popup to stop moving.
  await board.hover()
  const box = await board.boundingBox()
  if (!box) throw new Error('The signature board is not on screen')

  const moveTo = (step: number) => {
    const [along, across] = [0.15 + step * 0.05, 0.5 + Math.sin(step) * 0.2]
    const [x, y] = box.height > box.width ? [across, along] : [along, across]
    return page.mouse.move(box.x + box.width * x, box.y + box.height * y)
  }
  await moveTo(0)
  await page.mouse.down()
  for (let step = 1; step <= 12; step++) await moveTo(step)
  await page.mouse.up()
}
