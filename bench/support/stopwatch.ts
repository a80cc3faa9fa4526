import type { Locator, Page } from '@playwright/test'

const SLOWDOWN = 4

declare global {
  interface Window {
    /** When the first frame in which the selector matches reached the screen, on the page's clock. */
    whenShown(selector: string): Promise<number>
    lap: Promise<number>
    longTasks: number[]
  }
}

/** Runs in the page. The browser reports when a marked element is presented, so a dot joins the awaited frame. */
function defineWhenShown() {
  window.whenShown = async (selector) => {
    while (!document.querySelector(selector)) {
      await new Promise((resolve) => {
        new MutationObserver((_, observer) => resolve(observer.disconnect())).observe(document, {
          subtree: true,
          childList: true,
          attributes: true,
        })
      })
    }

    const dot = document.createElement('div')
    dot.textContent = '.'
    dot.style.cssText = 'position: fixed; top: 0; z-index: 99999; pointer-events: none'
    dot.setAttribute('elementtiming', 'dot')
    document.body.append(dot)
    return new Promise((resolve) => {
      new PerformanceObserver((entries, observer) => {
        resolve(entries.getEntries()[0]?.startTime ?? NaN)
        observer.disconnect()
        dot.remove()
      }).observe({ type: 'element' })
    })
  }
}

/**
 * Playwright has the page keep a copy of every reply, which takes longer than reading the reply does and happens
 * on no phone. Only its own session can stop that, and it offers no public way there.
 */
function captureNetwork(page: Page, isOn: boolean): Promise<unknown> {
  const { delegate } = Reflect.get(page, '_connection').toImpl(page)
  return delegate._mainFrameSession._client.send(isOn ? 'Network.enable' : 'Network.disable')
}

/** Slows the page's processor for the length of `work`; the steps that lead up to it run at full speed. */
export async function slowed<Result>(page: Page, work: () => Promise<Result>) {
  const session = await page.context().newCDPSession(page)
  await captureNetwork(page, false)
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  const result = await work()
  await session.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  await captureNetwork(page, true)
  await session.detach()
  return result
}

/** The pause of a user between two actions. */
export const pause = (page: Page, ms = 150) => page.waitForTimeout(ms)

/** From the start of the navigation to the frame that shows `until`. */
export async function timeLaunch(page: Page, url: string, until: string) {
  await page.addInitScript(`(${defineWhenShown})(); window.lap = whenShown(${JSON.stringify(until)})`)
  return slowed(page, async () => {
    await page.goto(url, { waitUntil: 'commit' })
    return page.evaluate(() => window.lap)
  })
}

interface Lap {
  /** The event that starts the clock. */
  from: 'pointerdown' | 'keydown' | 'scroll' | 'socketframe'
  /** A selector that matches once the work is done. */
  until: string
}

async function time(page: Page, lap: Lap, act: () => Promise<unknown>) {
  await page.evaluate(defineWhenShown)
  await page.evaluate(({ from, until }) => {
    const next = (type: string) =>
      new Promise<Event>((resolve) => addEventListener(type, resolve, { capture: true, once: true }))
    window.lap = next(from).then(async ({ timeStamp }) => {
      // A frame may come between a key and its text.
      if (from === 'keydown') await next('input')
      return (await window.whenShown(until)) - timeStamp
    })
  }, lap)
  await pause(page)
  await act()
  return page.evaluate(() => window.lap)
}

export async function timeTap(target: Locator, until: string) {
  await target.scrollIntoViewIfNeeded()
  const box = await target.boundingBox()
  if (!box) throw new Error(`${target} is not on screen`)
  const page = target.page()
  const tap = () => page.touchscreen.tap(box.x + box.width / 2, box.y + box.height / 2)
  return time(page, { from: 'pointerdown', until }, tap)
}

/** A key pressed in the focused field; unless `until` says more, up to the next frame. */
export const timeKey = (page: Page, key: string, until = 'body') =>
  time(page, { from: 'keydown', until }, () => page.keyboard.press(key))

export const timeScroll = (page: Page, scroll: () => Promise<unknown>, until: string) =>
  time(page, { from: 'scroll', until }, scroll)

/** Call before the app opens: `timeFrame` must hear a frame before the app does. */
export const watchSockets = (page: Page) =>
  page.addInitScript(() => {
    window.WebSocket = class extends WebSocket {
      constructor(url: string | URL) {
        super(url)
        this.addEventListener('message', () => window.dispatchEvent(new Event('socketframe')))
      }
    }
  })

/** From the arrival of the frame that `send` makes the server push. */
export const timeFrame = (page: Page, send: () => Promise<unknown>, until: string) =>
  time(page, { from: 'socketframe', until }, send)

/** The lengths of the tasks that took over 50 ms. */
export async function longTasksDuring(page: Page, work: () => Promise<unknown>) {
  await page.evaluate(() => {
    const durations: number[] = (window.longTasks = [])
    new PerformanceObserver((tasks) => {
      durations.push(...tasks.getEntries().map(({ duration }) => Math.round(duration)))
    }).observe({ type: 'longtask' })
  })
  await work()
  await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve)))
  return page.evaluate(() => window.longTasks)
}

/** Half a screen a frame. */
export const flingToTop = (list: Locator) =>
  list.evaluate(async (scroller) => {
    while (scroller.scrollTop > 0) {
      scroller.scrollTop -= innerHeight / 2
      await new Promise(requestAnimationFrame)
    }
  })
