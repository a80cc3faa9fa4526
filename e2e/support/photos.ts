import type { Page } from '@playwright/test'

/** The size of a stored picture, and whether there is writing on it from `top` down. */
export function inspectPicture(page: Page, url: string, top = 0) {
  return page.evaluate(
    async ({ url, top }) => {
      const picture = await createImageBitmap(await (await fetch(url)).blob())
      const { width, height } = picture
      const context = new OffscreenCanvas(width, height).getContext('2d')
      if (!context) throw new Error('No canvas')
      context.drawImage(picture, 0, 0)
      const { data } = context.getImageData(0, top, width, height - top)
      const darkPixels = data.filter((byte, at) => at % 4 === 0 && byte < 128).length
      // Writing on white, as opposed to a blank area or a photo.
      const holdsWriting = darkPixels > 200 && darkPixels < data.length / 4 / 5
      return { width, height, holdsWriting }
    },
    { url, top },
  )
}
