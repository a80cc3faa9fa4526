/*
 * Checks lists that draw just the rows near the view: they must not jump, leave blanks, lose the
 * reader's place or drop a focused field. Most tests seed a large amount of data, scroll far with
 * one shared helper and compare positions or drawn rows before and after. Rows are recognised by
 * their data-index, since which row is "first" or "last" on the page changes with scrolling.
 */
import type { App } from './support/app.ts'
import { composerField, openChat } from './support/chatSteps.ts'
import { itemInput } from './support/erp.ts'
import { expect, test } from './support/index.ts'
import { addReminders, addStaff, numbers } from './support/largeFirm.ts'
import { button, cards, dialog, tab } from './support/screen.ts'

/** Scrolls step by step; gives the furthest that a row on screen strayed from its step, and the widest blank between two. */
const scrollBy = (app: App, steps: number[]) =>
  app.screen.getByRole('main').evaluate(async (scroller, steps) => {
    const view = scroller.getBoundingClientRect()
    const placesOfRows = () =>
      [...scroller.querySelectorAll('[data-index]')].map((row) => ({
        row,
        ...row.getBoundingClientRect().toJSON(),
      }))
    const worst = { drift: 0, blank: 0 }
    for (const step of steps) {
      const [before, from] = [placesOfRows(), scroller.scrollTop]
      scroller.scrollTop += step
      // The distance really covered, which is shorter than the step at either end: a step of 1e6
      // with 300 left moves 300.
      const moved = scroller.scrollTop - from
      // Gives the list three frames to draw and measure its new rows before they are judged.
      for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
      let end = view.top
      for (const { row, top, bottom } of placesOfRows()) {
        if (bottom < view.top || top > view.bottom) continue
        // Counts from the bottom of the row before, or from the top of the view for the first one,
        // so the rows have to stand in the page in their visible order.
        worst.blank = Math.max(worst.blank, top - end)
        end = bottom
        const was = before.find((place) => place.row === row)
        // A row at 500 should be at 100 after a step of 400: 100 - 500 + 400 is 0. Rows that were
        // not drawn before the step have nothing to compare with and are skipped.
        if (was) worst.drift = Math.max(worst.drift, Math.abs(top - was.top + moved))
      }
    }
    return worst
  }, steps)

test('a long list neither jumps nor loses its place', async ({ app, office, page }) => {
  await addReminders(office, 'driver', 200)
  await app.openAs('driver', '/pages/message/reminder-list')
  await expect(cards(app).first()).toBeVisible()
  await app.settle()
  const upwards = Array<number>(30).fill(-400)
  // Goes up through rows that the leaps of 20,000 and 1e6 passed over, where a wrongly guessed
  // height would show as a jump.
  const { drift, blank } = await scrollBy(app, [1000, 20_000, ...upwards, 1e6, ...upwards])
  expect(drift).toBeLessThan(1)
  expect(blank).toBeLessThan(20)

  // By its row: "the first" is another one as soon as the list has scrolled.
  const first = button(app, '查看订单').first()
  const index = await first.evaluate((element) => element.closest<HTMLElement>('[data-index]')?.dataset.index)
  const shown = button(app.screen.locator(`[data-index="${index}"]`), '查看订单')
  // Hovering scrolls the button into view first, so the click does not move the list after its
  // place was measured.
  await shown.hover()
  const place = await shown.boundingBox()
  await shown.click()
  await app.expectRoute('/pages/order/orderDetail')
  await page.goBack()
  await expect.poll(() => shown.boundingBox()).toEqual(place)
})

for (const [count, top] of [
  [30, 3000],
  [2, 1e6],
] as const)
  test(`reminders that arrive above the one being read leave it in its place, among ${count}`, async ({
    app,
    office,
  }) => {
    await addReminders(office, 'driver', count)
    await app.openAs('driver', '/pages/message/reminder-list')
    await app.finishLaunch()
    await scrollBy(app, [top])
    // A handle stays with this very card, whereas a locator would look up the last one anew after
    // the reminders arrive.
    const read = await cards(app).last().elementHandle()
    const place = await read?.boundingBox()
    const total = await tab(app, '全部').innerText()
    await addReminders(office, 'driver', 3)
    await app.hide()
    await app.show()
    // The changed total tells that the new reminders are in; before that, an unmoved card would
    // prove nothing.
    await expect(tab(app, '全部')).not.toHaveText(total)
    await app.settle()
    expect(await read?.boundingBox()).toEqual(place)
  })

test('a search finds whoever is not drawn', async ({ app, office }) => {
  const [chatId = 0] = await office.chat.seedGroups(['manager', ...(await addStaff(office, 99))])
  await openChat(app, 'manager', chatId)
  await composerField(app).fill('@')
  const people = dialog(app).getByRole('checkbox')
  await expect(people.first()).toBeVisible()
  // Fewer than 50 of the hundred people are drawn, so the search cannot be relying on what is on
  // the page.
  expect(await people.count()).toBeLessThan(50)
  // Starts the search from far down, so that the results must be brought back to their top.
  await people.last().scrollIntoViewIfNeeded()
  await dialog(app).getByRole('searchbox').fill('社員')
  await expect(people.first()).toBeInViewport()
  await dialog(app).getByRole('searchbox').fill('社員 99')
  // A click needs a single match, so this also checks that nobody else is left.
  await people.click()
  await button(dialog(app), '完成(1)').click()
  await expect(composerField(app)).toHaveValue('@社員 99 ')
})

test('a field keeps the keyboard however far it is scrolled away', async ({ app, office, page }) => {
  // The count equals the id, so a value that slips into another row is noticed.
  const items = numbers(60).map((id) => ({ id, productId: 1, warehouseId: 1, productPrice: 900, count: id }))
  await office.patch('erp-purchase-order', 1, { items })
  await app.openAs('manager', '/pages/erp/purchase/edit?id=1')
  const third = app.screen.locator('[data-index="2"]')
  await third.scrollIntoViewIfNeeded()
  // Empties the field and leaves the focus in it. The typing below goes to wherever the focus is,
  // though the row is far out of view by then.
  await itemInput(third, '数量').fill('')
  await scrollBy(app, [1e6])
  await expect(app.screen.locator('[data-index="59"]')).toBeVisible()
  await page.keyboard.type('42')
  await button(third, '删除').focus()
  await scrollBy(app, [1e6])
  // Tab has to lead from the third row to the fourth, index 3, and bring it into view, not to a
  // row drawn at the end.
  await page.keyboard.press('Tab')
  await expect(app.screen.locator('[data-index="3"] :focus')).toBeInViewport()
  await button(app, '保存修改').click()
  const { body } = await app.lastCall('PUT */purchase-order/update')
  expect(body).toMatchObject({ items: items.map(({ count }) => ({ count: count === 3 ? 42 : count })) })
})

test('a record fetches the photos near the view, and the others when they come near', async ({
  app,
  office,
  page,
}) => {
  // Different addresses make it possible to count the photos fetched.
  const photo = numbers(480).map((number) => `${office.origin}/many/${number}.jpg`)
  await office.patch('order-pick-up', 1, { photo })
  await app.openAs('driver', '/pages/form/get_car/detail?id=1')
  const photos = app.screen.locator('.image-box')
  await photos.nth(5).scrollIntoViewIfNeeded()
  await app.lastCall('GET /many/1.jpg')
  await app.settle()
  await expect(photos.nth(11)).not.toBeInViewport()
  // Out of view but not marked as far: photos are fetched a little ahead of the reader.
  await expect(photos.nth(11)).not.toHaveClass(/is-far/)
  // The set counts a photo once, however often it was asked for.
  const fetched = () => new Set(app.calls('GET /many/*').map(({ path }) => path)).size
  expect(fetched()).toBeLessThan(60)
  await photos.nth(479).scrollIntoViewIfNeeded()
  await expect.poll(() => app.calls('GET /many/480.jpg').length).toBeGreaterThan(0)
  // The leap to the end must not fetch the hundreds of photos it passed over.
  expect(fetched()).toBeLessThan(150)

  // Nobody waits for the others to see one of them.
  await button(app, '照片 240').click()
  await expect(page.locator('[data-image-viewer]')).toContainText('240 / 480')
  expect(fetched()).toBeLessThan(250)
})
