/*
 * Compares the app's handling of a large photo with the bare cost of decoding, scaling and
 * encoding it. In each run startClock hooks into the page, the file is chosen, and the hook
 * resolves window.lap when the upload is sent. The uploaded picture's size then goes to
 * timeBareWork, which does the same job on the same file. The result is a ratio, so it depends
 * less on the computer's speed.
 */
import { writeFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { field, photosOf } from '../e2e/support/formSteps.ts'
import { confirmOrder } from '../e2e/support/handoverSteps.ts'
import { expect, test } from '../e2e/support/index.ts'
import { inspectPicture } from '../e2e/support/photos.ts'
import { button } from '../e2e/support/screen.ts'
import { repeat, reportRatio } from './support/results.ts'
import { pause, slowed } from './support/stopwatch.ts'

const LABEL = '车辆照片'

declare global {
  interface Window {
    /**
     * Kept by the change listener in startClock and read by timeBareWork, which therefore has to
     * run after a choice.
     */
    chosen: File
  }
}

/** From the chooser's answer to the moment the stamped file is handed to the network. */
const startClock = (page: Page) =>
  page.evaluate(() => {
    // The native method is kept so that every request still goes out through it and the hook can
    // be taken off again.
    const { send } = XMLHttpRequest.prototype
    // The promise is stored and not returned: evaluate would wait for a returned one, and the file
    // could not be chosen meanwhile.
    window.lap = new Promise((resolve) => {
      function onChoice({ target, timeStamp }: Event) {
        if (target instanceof HTMLInputElement && target.files?.[0]) window.chosen = target.files[0]
        XMLHttpRequest.prototype.send = function (body) {
          if (body instanceof FormData) {
            // An event's timeStamp and performance.now() count from the same origin, so their
            // difference is the time since the choice.
            resolve(performance.now() - timeStamp)
            XMLHttpRequest.prototype.send = send
          }
          send.call(this, body)
        }
      }
      // Capturing on the window runs this before handlers further down the tree, so the hook is in
      // place before the app can send anything.
      addEventListener('change', onChoice, { capture: true, once: true })
    })
  })

/** The same file, brought to the size and quality that the app uploads, and nothing else. */
const timeBareWork = (page: Page, size: { width: number; height: number }) =>
  page.evaluate(async ({ width, height }) => {
    const start = performance.now()
    const picture = await createImageBitmap(window.chosen)
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    const context = canvas.getContext('2d', { willReadFrequently: true })
    if (!context) throw new Error('No canvas')
    context.imageSmoothingQuality = 'medium'
    context.drawImage(picture, 0, 0, width, height)
    // toBlob encodes asynchronously; without waiting for its callback the encoding would be
    // missing from the time.
    await new Promise((resolve) => canvas.toBlob(resolve, 'image/jpeg', 1))
    picture.close()
    return performance.now() - start
  }, size)

test('photo', async ({ app, office, page }) => {
  await app.openAs('driver', '/pages/form/get_car/save?order_id=MV260841001')
  await confirmOrder(app)
  const uploads = () => office.rows<{ url: string }>('files')

  const runs = await repeat(7, async (index) => {
    // From disk, as a chooser gives it: bytes would be decoded in the page, and their garbage collected on the clock.
    const photo = test.info().outputPath(`photo-${index}.jpg`)
    await writeFile(photo, (await app.jpeg({ width: 4000, height: 3000 })).buffer)
    // Starts listening before the click, or the chooser could open unnoticed.
    const choosing = page.waitForEvent('filechooser')
    await button(field(app, LABEL), '从相册选择').click()
    await startClock(page)
    const whole = await slowed(page, async () => {
      await (await choosing).setFiles(photo)
      return page.evaluate(() => window.lap)
    })
    await expect(photosOf(app, LABEL)).toHaveCount(index + 1)
    // The upload has to reach the office before its size can be read, and before the bare work
    // runs, so the two do not compete.
    await expect.poll(uploads).toHaveLength(index + 1)
    // Photos add up in the form, so run 0 reads the first file, run 1 the second.
    const size = await inspectPicture(page, (await uploads())[index]?.url ?? '')
    await pause(page)
    return { whole, bare: await slowed(page, () => timeBareWork(page, size)) }
  })
  const times = (name: 'whole' | 'bare') => runs.map((run) => run[name])
  // A whole run of 900 ms against 600 ms of bare work gives 1.5, which just meets the budget.
  reportRatio('A 12-megapixel photo from choice to upload start', times('whole'), times('bare'), 1.5)
})
