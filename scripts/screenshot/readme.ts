// npm run screenshot:readme: takes the pictures at the top of the README anew.
import { expect } from '@playwright/test'
import type { App } from '../../e2e/support/app.ts'
import { button } from '../../e2e/support/screen.ts'
import { drawSample } from '../../sandbox/files/drawings.ts'
import { chats } from '../../sandbox/im/seedChats.ts'
import { orderNumber } from '../../sandbox/orders/seed.ts'
import { capture, onPhones, openLoaded } from './studio.ts'

/** One of the back office's drawings, as the file that a camera would give. */
async function photograph({ page }: App, sample: string) {
  // The browser does the conversion from SVG to JPEG. The result comes back as a data URL because
  // `evaluate` can return only what can be serialised.
  const address = await page.evaluate(
    async (svg) => {
      const image = Object.assign(new Image(), { src: `data:image/svg+xml,${encodeURIComponent(svg)}` })
      // An image that is not yet decoded would leave the canvas empty.
      await image.decode()
      const canvas = Object.assign(document.createElement('canvas'), { width: 1600, height: 1200 })
      canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height)
      return canvas.toDataURL('image/jpeg')
    },
    drawSample(`${sample}.svg`) ?? '',
  )
  // Everything up to the comma is the `data:image/jpeg;base64` prefix; only what follows is the
  // file.
  const buffer = Buffer.from(address.slice(address.indexOf(',') + 1), 'base64')
  return { name: `${sample}.jpg`, mimeType: 'image/jpeg', buffer }
}

const fieldAt = (app: App, anchor: string) => app.screen.locator(`[data-anchor=${anchor}]`)

async function upload(app: App, anchor: string, samples: string[]) {
  const files = await Promise.all(samples.map((sample) => photograph(app, sample)))
  // The wait starts before the click and is awaited after it; begun later, it could miss the
  // event.
  const chooser = app.page.waitForEvent('filechooser')
  await button(fieldAt(app, anchor), 'Album').click()
  await (await chooser).setFiles(files)
  // One delete button for each file shows that the field has taken them all, which presumes that
  // it was empty before. The next line then waits until each picture is shown.
  await expect(button(fieldAt(app, anchor), 'Delete')).toHaveCount(files.length, { timeout: 30_000 })
  await expect(fieldAt(app, anchor).locator('.image-box.is-shown')).toHaveCount(files.length)
}

async function fillPickUp(app: App) {
  // The first button opens a dialog, whose own button of the same name has to be pressed before
  // the form can be filled in.
  await button(app.screen, 'Confirm').click()
  await button(app.page.getByRole('dialog'), 'Confirm').click()
  await fieldAt(app, 'isFullOil').getByRole('radio').first().check()
  await upload(app, 'oilPhoto', ['dashboard-0', 'receipt-3', 'car-1'])
  await app.screen.getByRole('radio', { name: 'RED' }).check()
  // A toast still showing would end up in the picture.
  await expect(app.page.locator('[data-toast]')).toBeHidden({ timeout: 10_000 })
  // The one stretch of the form where photos and equipment meet.
  await fieldAt(app, 'isFullOil').evaluate((field) => {
    // Brings the top of the field to 56 pixels below the top of the window: a field at 400 scrolls
    // the page by 344.
    field.closest('main')?.scrollBy(0, field.getBoundingClientRect().top - 56)
  })
}

await onPhones(['en'], async (app) => {
  // `prepare` runs on the loaded page just before the capture, so whatever it fills in or scrolls
  // to is what the picture shows.
  async function shoot(name: string, route: string, prepare?: (app: App) => Promise<void>) {
    await openLoaded(app, route)
    await prepare?.(app)
    await capture(app, `docs/screenshots/${name}.png`)
  }

  await app.signIn('driver')
  await shoot('orders', '/pages/order/index')
  await shoot('pick-up', `/pages/form/get_car/save?order_id=${orderNumber(4)}`, fillPickUp)
  await shoot('chat', `/pages/message/chat?chatId=${chats.order3}`)
  // The same app changes accounts here, so the order of the shots matters: those above show the
  // driver's view, those below the admin's.
  await app.signIn('admin')
  await shoot('record', '/pages/form/get_car/detail?id=8')
  await shoot('fleet', '/pages/mine/car/manage')
  await shoot('erp', '/pages/erp/index')
})
