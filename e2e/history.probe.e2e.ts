import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { frames, tap } from './support/screen.ts'
import { BLANK_PAGE } from './support/stage.ts'

test.use({ contextOptions: { reducedMotion: 'no-preference' } })

async function expectAddressOfTopPage(app: App) {
  await expect(async () => {
    const number = /number=(\d+)/.exec(app.page.url())?.[1] ?? '1'
    expect(await app.screen.getByRole('heading').textContent()).toBe(`Page ${number}`)
  }).toPass({ timeout: 10_000 })
}

/** From a single page: the address follows the next one, and the browser's back closes it. */
async function expectHistoryToWork(app: App) {
  await expect(frames(app)).toHaveCount(1)
  await tap(app, 'navigateTo')
  await expect(frames(app)).toHaveCount(2)
  await expectAddressOfTopPage(app)
  await app.page.goBack()
  await expect(frames(app)).toHaveCount(1)
  await expectAddressOfTopPage(app)
}

/** Taps controls of the top page and the browser's own buttons, waiting only `pause` frames in between. */
function rush({ page }: App, moves: string[], pause = 0) {
  return page.evaluate(
    async ({ moves, pause }) => {
      for (const move of moves) {
        const controls = [...document.querySelectorAll<HTMLElement>('[data-top] :is(button, input)')]
        if (move === 'back' || move === 'forward') history[move]()
        else controls.find((control) => move === (control.ariaLabel ?? control.textContent))?.click()
        await new Promise((resolve) => setTimeout(resolve))
        for (let frame = 0; frame < pause; frame++) await new Promise(requestAnimationFrame)
      }
    },
    { moves, pause },
  )
}

/** Goes on until they are there, since quick taps can count as one. */
async function openPages(app: App, count: number) {
  const stacked = () => app.page.locator('[data-page]:not(.page-pop-leave-active)').count()
  const height = (await stacked()) + count
  for (let missing = count; missing > 0; missing = height - (await stacked())) {
    await rush(app, Array<string>(missing).fill('navigateTo'))
  }
}

test('moves made while pages slide and the browser travels leave address and stack in step', async ({
  app,
}) => {
  const bursts = [
    ['navigateTo', 'navigateBack', 'navigateTo', 'redirectTo'],
    ['Sheet', 'back', 'navigateTo', 'Sheet', 'Sheet', 'navigateTo'],
    ['navigateBack', 'back', 'navigateTo', 'navigateTo'],
    ['back', 'forward', 'navigateTo', 'back', 'navigateTo'],
  ]
  await app.open()
  for (const pause of [0, 2]) {
    for (const moves of bursts) {
      await openPages(app, 4)
      await expectAddressOfTopPage(app)
      await rush(app, moves, pause)
      await expectAddressOfTopPage(app)
    }
  }
  await tap(app, 'reLaunch')
  await expectHistoryToWork(app)
})

test('a page that has been covered by a sliding one comes back where it was scrolled to', async ({
  app,
  page,
}) => {
  const scroller = frames(app).first().locator('main')
  await app.open()
  await scroller.evaluate((main) => main.scrollTo(0, 500))
  await rush(app, ['navigateTo'])
  await expect(frames(app).first()).toBeHidden()
  await page.goBack()
  await expect(frames(app)).toHaveCount(1)
  expect(await scroller.evaluate((main) => main.scrollTop)).toBe(500)
})

test('links followed inside an embedded web page do not put the address out of step', async ({ app }) => {
  await app.open()
  await tap(app, 'navigateTo')
  await expect(frames(app)).toHaveCount(2)
  await app.screen.getByRole('main').evaluate(async (main) => {
    const frame = main.appendChild(document.createElement('iframe'))
    for (const visit of [1, 2, 3]) {
      frame.src = `/__blank?visit=${visit}`
      await new Promise((resolve) => (frame.onload = () => setTimeout(resolve)))
    }
  })
  await tap(app, 'navigateBack')
  await expect(frames(app)).toHaveCount(1)
  await tap(app, 'redirectTo')
  await expect(app.page).toHaveURL(/number=2$/)
  await tap(app, 'navigateTo')
  await expect(app.page).toHaveURL(/number=3$/)
})

test('a stack deeper than the browser’s history can be closed at once', async ({ app }) => {
  await app.open()
  await openPages(app, 54)
  await tap(app, 'reLaunch')
  await expectHistoryToWork(app)
})

test('back leaves the app from its first page, however the pages above it were closed', async ({
  app,
  page,
}) => {
  await page.goto(BLANK_PAGE)
  await app.open()
  await openPages(app, 2)
  await tap(app, 'reLaunch')
  await expect(frames(app)).toHaveCount(1)
  await page.evaluate(() => history.back())
  await expect(page).toHaveURL(BLANK_PAGE)
})
