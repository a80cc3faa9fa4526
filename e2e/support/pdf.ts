import { readFile } from 'node:fs/promises'
import { inflateSync } from 'node:zlib'
import { test, type Locator } from '@playwright/test'

/** The rectangles at which a page's drawing instructions place pictures, from its top left corner. */
function placedPictures(instructions: string) {
  return [...instructions.matchAll(/(\S+) 0 0 (\S+) (\S+) (\S+) cm\s+\/I\d+ Do/g)].map((match) => {
    const [width = 0, height = 0, left = 0, bottom = 0] = match.slice(1).map(Number)
    return { left, top: 842 - bottom - height, width, height }
  })
}

/** Taps the control that ends in a PDF, keeps that among the test's results and tells what is in it. */
export async function downloadPdf(control: Locator) {
  const [download] = await Promise.all([
    control.page().waitForEvent('download', { timeout: 45_000 }),
    control.click(),
  ])
  const path = test.info().outputPath('document.pdf')
  await download.saveAs(path)
  const text = await readFile(path, 'latin1')
  const contents = text.matchAll(/\/Type \/Page\n.*?stream\n(.*?)\nendstream/gs)
  return {
    name: download.suggestedFilename(),
    size: text.length,
    pages: [...contents].map(([, stream = '']) =>
      placedPictures(inflateSync(Buffer.from(stream, 'latin1')).toString()),
    ),
    /** The pixel widths of the stored pictures. */
    pictureWidths: [...text.matchAll(/\/Subtype \/Image\s+\/Width (\d+)/g)].map(([, width]) => Number(width)),
  }
}
