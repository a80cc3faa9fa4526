import type { App } from '../support/app.ts'
import { expect } from '../support/index.ts'
import type { Junction } from './table.ts'

export const expectAddress = ({ page }: App, address: string) =>
  expect.poll(() => decodeURIComponent(new URL(page.url()).hash)).toBe(`#/pages/${address}`)

/** A button's name may go on with a count. */
export const wayNamed = (app: App, { within = 'main' }: Junction, name: string) =>
  app.screen
    .locator(within)
    .getByRole('button', { name: new RegExp(`^(\\d+ )?${name}( ?\\d+)?$`) })
    .first()

export async function follow(app: App, junction: Junction, ways: Junction['ways']) {
  await app.openAs('admin', `/pages/${junction.from}`)
  for (const [name, address, shows] of ways) {
    await wayNamed(app, junction, name).click()
    await expectAddress(app, address)
    if (shows) await expect.poll(() => readScreen(app), { message: address }).toContain(shows)
    await app.page.goto(`/#/pages/${junction.from}`)
    await app.expectRoute(`/pages/${junction.from.replace(/\?.*/, '')}`)
  }
  await app.expectNoToast()
}

const readScreen = (app: App) =>
  app.screen.evaluate((screen) =>
    [screen.textContent, ...[...screen.querySelectorAll('input')].map(({ value }) => value)].join(),
  )

/** A browser gets no push, but a tap that had to wait is kept in storage, where a journey can put one. */
export async function startFromPush(app: App, payload: object) {
  await app.seedStorage({ app_push_pending_payload_v1_guest: { payload, ts: Date.now() } })
  await app.open()
}
