import { readFileSync } from 'node:fs'
import { expect, type FileChooser } from '@playwright/test'
import type { App } from './app.ts'
import { messageList } from './chatSteps.ts'
import { button, buttonWith } from './screen.ts'

/** Three seconds at 320 × 240. */
export const sampleVideo = {
  name: 'walkaround.webm',
  mimeType: 'video/webm',
  buffer: readFileSync(new URL('../../sandbox/im/video.webm', import.meta.url)),
}

/** The last bubble whose label or text holds `name`. */
export const mediaBubble = (app: App, name: string | RegExp) => buttonWith(messageList(app), name).last()

export async function openChooser(app: App, tile: '相册' | '拍摄' | '文件'): Promise<FileChooser> {
  await button(app, '更多').click()
  const [chooser] = await Promise.all([app.page.waitForEvent('filechooser'), button(app, tile).click()])
  return chooser
}

/** Taps the last video, sees it run, and closes it. */
export async function watchVideo(app: App) {
  await mediaBubble(app, '视频').click()
  const overlay = app.page.getByRole('dialog', { name: '视频' })
  const player = overlay.locator('video')
  await expect(player).toHaveAttribute('src', /^blob:/)
  await expect.poll(() => player.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0)
  await button(overlay, '关闭').click()
  await expect(overlay).toBeHidden()
}

/** A browser opens a document by downloading it. */
export async function openDocument(app: App, name: string) {
  const [download] = await Promise.all([app.page.waitForEvent('download'), mediaBubble(app, name).click()])
  return { name: download.suggestedFilename(), content: readFileSync(await download.path(), 'latin1') }
}

/** Presses with a real touch; resolves the ways to move and lift that finger. */
export async function pressToTalk(app: App) {
  const box = await button(app, '按住说话').boundingBox()
  if (!box) throw new Error('The button is not drawn')
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
  const input = await app.page.context().newCDPSession(app.page)
  await input.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] })
  return {
    raise: (by: number) =>
      input.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x, y: y - by }] }),
    lift: () => input.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] }),
  }
}

/** Call before the app opens. With `isHeld` the microphone is handed over only on `grant`. */
export async function watchMicrophone({ page }: App, { isHeld = false } = {}) {
  const seen = { opened: 0, closed: 0, openedAt: 0, grant() {} }
  const granted = new Promise<void>((resolve) => (seen.grant = resolve))
  if (!isHeld) seen.grant()
  await page.exposeFunction('onMicrophone', (event: 'opened' | 'closed') => {
    seen[event]++
    if (event === 'opened') seen.openedAt = Date.now()
    return granted
  })
  await page.addInitScript(() => {
    const tell: (event: string) => Promise<void> = Reflect.get(window, 'onMicrophone')
    const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
    navigator.mediaDevices.getUserMedia = async (constraints) => {
      const stream = await open(constraints)
      for (const track of stream.getTracks()) {
        const stop = track.stop.bind(track)
        track.stop = () => (stop(), void tell('closed'))
      }
      await tell('opened')
      return stream
    }
  })
  return seen
}

/** Waits until a recording, the `count`th, is long enough to be sent. */
export async function recordEnough(microphone: { opened: number; openedAt: number }, count = 1) {
  await expect.poll(() => microphone.opened).toBe(count)
  await expect.poll(() => Date.now() - microphone.openedAt, { intervals: [100] }).toBeGreaterThan(1500)
}
