import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import jsQR from 'jsqr'

/** What a scanner reads from the picture in that file. */
export async function scanQrCode(page: Page, file: string) {
  const { pixels, width, height } = await page.evaluate(
    async (base64) => {
      const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0))
      const picture = await createImageBitmap(new Blob([bytes]))
      const { width, height } = picture
      const context = new OffscreenCanvas(width, height).getContext('2d')
      if (!context) throw new Error('No canvas')
      context.drawImage(picture, 0, 0)
      return { pixels: context.getImageData(0, 0, width, height).data, width, height }
    },
    await readFile(file, 'base64'),
  )
  return jsQR(pixels, width, height)?.data
}
