/*
 * Draws a numbered picture on a canvas inside the page and brings it back to Node as a file ready
 * for a file chooser. The image crosses over as a data URL, because the page's result has to be
 * serializable.
 */
import type { Page } from '@playwright/test'

export interface PhotoSize {
  width?: number
  height?: number
}

/** A real JPEG, drawn by the browser; each `number` gives a different picture. */
export async function drawJpeg(page: Page, { width = 1200, height = 900 }: PhotoSize, number: number) {
  const dataUrl = await page.evaluate(
    ({ width, height, number }) => {
      const canvas = Object.assign(document.createElement('canvas'), { width, height })
      const context = canvas.getContext('2d')
      if (!context) throw new Error('No canvas')
      const sky = context.createLinearGradient(0, 0, 0, height)
      // Hues wrap at 360: number 1 gives 247, and number 4 gives 388, which is 28.
      sky.addColorStop(0, `hsl(${200 + number * 47} 55% 65%)`)
      sky.addColorStop(1, `hsl(${200 + number * 47} 20% 30%)`)
      context.fillStyle = sky
      context.fillRect(0, 0, width, height)
      Object.assign(context, { fillStyle: 'white', font: `${height / 3}px sans-serif`, textAlign: 'center' })
      context.fillText(String(number), width / 2, height * 0.6)
      return canvas.toDataURL('image/jpeg', 0.85)
    },
    { width, height, number },
  )
  // The bytes start after the first comma; what precedes it is the data URL's header.
  const buffer = Buffer.from(dataUrl.slice(dataUrl.indexOf(',') + 1), 'base64')
  return { name: `photo-${number}.jpg`, mimeType: 'image/jpeg', buffer }
}
