import { setTimeout } from 'node:timers/promises'
import type { Browser, Locator, Mouse, Page } from '@playwright/test'
import { retype } from './typing.ts'

/** How many times slower than this computer the phone is that the journeys hold in their hands, or 0. */
export const slowness = Number(process.env.E2E_HANDS ?? 0)
export const hasHands = slowness > 0

const DOUBLE_TAP_MS = 80
/** Whoever taps in the same place again has first seen what has come there. */
const LOOK_MS = 550
const SAME_PLACE_PX = 24
/** A longer text is pasted. */
const LONGEST_TYPED = 60

type TapOptions = Parameters<Locator['tap']>[0]

const lastTaps = new WeakMap<Page, { x: number; y: number }>()

/** Waits as a click does, until the control is in view, at rest and uncovered, and holds the finger over it. */
async function aimAt(control: Locator, options: TapOptions = {}) {
  const page = control.page()
  await control.click({ ...options, trial: true })
  const box = await control.boundingBox()
  if (!box) throw new Error('The control is not on screen')
  const { x, y } = options.position ?? { x: box.width / 2, y: box.height / 2 }
  const point = { x: box.x + x, y: box.y + y }
  const last = lastTaps.get(page)
  if (last && Math.hypot(point.x - last.x, point.y - last.y) < SAME_PLACE_PX) await setTimeout(LOOK_MS)
  await page.mouse.move(point.x, point.y)
  return point
}

const isTextField = (field: Element) =>
  field instanceof HTMLTextAreaElement ||
  (field instanceof HTMLInputElement && /^(text|search|tel|url|email|password)$/.test(field.type))

/** From now on every control of this process is tapped with a finger, and every text typed key by key. */
export async function replaceClicks(browser: Browser) {
  const page = await browser.newPage()
  const locators: Locator = Object.getPrototypeOf(page.locator('html'))
  await page.close()
  const { click: clickByMouse, fill: fillAtOnce } = locators

  Object.assign(locators, {
    async click(this: Locator, options?: TapOptions) {
      // Only a mouse tries without a trace: where a finger has tried, its next tap places no caret.
      if (options?.trial) return clickByMouse.call(this, options)
      lastTaps.set(this.page(), await aimAt(this, options))
      await this.tap(options)
    },
    async dblclick(this: Locator, options?: TapOptions) {
      const { x, y } = await aimAt(this, options)
      const { touchscreen } = this.page()
      await touchscreen.tap(x, y)
      await setTimeout(DOUBLE_TAP_MS)
      await touchscreen.tap(x, y)
      lastTaps.set(this.page(), { x, y })
    },
    async check(this: Locator, options?: TapOptions) {
      if (!(await this.isChecked())) await this.click(options)
    },
    async hover(this: Locator, options?: TapOptions) {
      await aimAt(this, options)
    },
    async fill(this: Locator, text: string, options?: Parameters<Locator['fill']>[1]) {
      const isTyped = text.length <= LONGEST_TYPED && (await this.evaluate(isTextField, undefined, options))
      await (isTyped ? retype(this, text) : fillAtOnce.call(this, text, options))
    },
  } satisfies Partial<Locator>)
}

/** What a journey does with the mouse of this page is done with a finger, on a phone of the given slowness. */
export async function replaceMouse(page: Page) {
  const session = await page.context().newCDPSession(page)
  if (hasHands) await session.send('Emulation.setCPUThrottlingRate', { rate: slowness })
  let at = { x: 0, y: 0 }
  let isDown = false
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd') =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [at] })

  Object.assign(page.mouse, {
    async move(x, y, { steps = 1 } = {}) {
      const from = at
      for (let step = 1; step <= steps; step++) {
        at = { x: from.x + ((x - from.x) * step) / steps, y: from.y + ((y - from.y) * step) / steps }
        if (isDown) await touch('touchMove')
      }
    },
    async down() {
      isDown = true
      await touch('touchStart')
    },
    async up() {
      isDown = false
      await touch('touchEnd')
    },
    async click(x, y) {
      await this.move?.(x, y)
      await this.down?.()
      await this.up?.()
    },
  } satisfies Partial<Mouse>)
}
