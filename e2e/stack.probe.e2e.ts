/*
 * Checks the page stack through a probe page that writes each hook it runs to the console, with
 * the page's number. `watchHooks` collects those lines, and the function it returns clears them,
 * runs one action and waits until the list equals the expected one. Order and completeness are
 * thus checked together, and an action's hooks must have arrived before the next begins.
 */
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'

/** Gives the check that an action runs exactly these hooks, in this order. */
function watchHooks({ page }: App) {
  const ran: string[] = []
  page.on('console', (message) => {
    if (message.text().startsWith('[hook] ')) ran.push(message.text().slice('[hook] '.length))
  })
  return async (action: () => Promise<unknown>, hooks: string) => {
    // Emptied in place, because the console listener keeps pushing into this same array.
    ran.length = 0
    await action()
    await expect.poll(() => ran.join(', ')).toBe(hooks)
  }
}

/**
 * Returns the tap without making it, so that `expectHooks` can clear its list first.
 */
const tapping = (app: App, name: string) => () => app.screen.getByRole('button', { name }).click()

test('one route is on the stack twice, and every move runs its hooks in order', async ({ app, page }) => {
  const expectHooks = watchHooks(app)
  const note = app.screen.getByLabel('Note')

  await expectHooks(() => app.open(), 'load 1, show 1')
  await note.fill('first')
  await expectHooks(tapping(app, 'navigateTo'), 'hide 1, load 2, show 2')
  await expect(note).toHaveValue('')
  await expectHooks(() => app.hide(), 'hide 2')
  await expectHooks(() => app.show(), 'show 2')
  // Page 2 is replaced, and page 1 below stays hidden, so it runs no hook.
  await expectHooks(tapping(app, 'redirectTo'), 'unload 2, load 3, show 3')
  await expectHooks(tapping(app, 'navigateTo'), 'hide 3, load 4, show 4')
  await expectHooks(() => page.goBack(), 'unload 4, show 3')
  await expectHooks(() => page.goBack(), 'unload 3, show 1')
  // Page 1 was never unloaded, so its text survived, while page 2 on the same route began empty.
  await expect(note).toHaveValue('first')
  await expect(page).toHaveURL(/#\/probe$/)

  await expectHooks(tapping(app, 'navigateTo'), 'hide 1, load 2, show 2')
  // The whole stack goes, from the top down. A new page is numbered one above the page that opened
  // it, here 2 + 1.
  await expectHooks(tapping(app, 'reLaunch'), 'unload 2, unload 1, load 3, show 3')
  await expect(page).toHaveURL(/#\/probe\?number=3$/)
  // The number is in the address, so a reload brings back page 3.
  await expectHooks(() => page.reload(), 'load 3, show 3')
  await expect(app.screen.getByRole('heading')).toHaveText('Page 3')
})

test('the title button, a pull down and the end of the page reach the page', async ({ app, page }) => {
  const expectHooks = watchHooks(app)
  const finger = await page.context().newCDPSession(page)
  async function dragDown(distance: number) {
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 180, y: 200 }] })
    await finger.send('Input.dispatchTouchEvent', {
      type: 'touchMove',
      touchPoints: [{ x: 180, y: 200 + distance }],
    })
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }

  await expectHooks(() => app.open(), 'load 1, show 1')
  // A pull of 60 is too short to count. The tap afterwards gives the list something to wait for,
  // and a stray 'pull 1' would spoil the match.
  await expectHooks(() => dragDown(60).then(tapping(app, 'Act')), 'button 1')
  await expectHooks(() => dragDown(200), 'pull 1')
  // The browser stops at the greatest possible offset, so 9999 means the end.
  await expectHooks(() => app.screen.getByRole('main').evaluate((main) => main.scrollTo(0, 9999)), 'bottom 1')
})
