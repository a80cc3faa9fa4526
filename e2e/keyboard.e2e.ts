/*
 * Checks on small screens that the return form's round buttons stay out of the way of what the
 * driver is filling in or confirming. One test shrinks the page to imitate a keyboard and asks the
 * browser what lies on top of the field; the other compares the boxes of the buttons.
 */
import { input } from './support/formSteps.ts'
import { confirmOrder } from './support/handoverSteps.ts'
import { expect, test } from './support/index.ts'
import { button } from './support/screen.ts'

const SMALL_PHONE = { width: 360, height: 560 }
const TALL_KEYBOARD = 330

/** Wholly on screen, and under nothing else. */
function isInSight(field: Element) {
  const { x, top, bottom } = field.getBoundingClientRect()
  // elementFromPoint gives the topmost element, or null outside the viewport, so a covered field
  // fails as well as one scrolled off. The two pixels keep the probes off the field's very edges.
  return [top + 2, bottom - 2].every((y) => document.elementFromPoint(x + 20, y) === field)
}

test.beforeEach(({ page }) => page.setViewportSize(SMALL_PHONE))

test('on a small phone the keyboard leaves the field in sight, and the round buttons come back after it', async ({
  app,
  page,
}) => {
  await app.openAs('driver', '/pages/form/return_car/save?order_id=MV260841004')
  await confirmOrder(app)
  const records = button(app, '取车 记录')
  for (const name of ['申请金额', '备注']) {
    const field = input(app, name)
    await field.click()
    // 560 less 330 leaves a page 230 pixels high.
    await page.setViewportSize({ ...SMALL_PHONE, height: SMALL_PHONE.height - TALL_KEYBOARD })
    await expect.poll(() => field.evaluate(isInSight)).toBe(true)
    await expect(records).toBeHidden()
    // The back gesture closes the keyboard.
    await page.setViewportSize(SMALL_PHONE)
    await expect(records).toBeVisible()
  }
})

test('on a low screen the round buttons leave the order number to be confirmed', async ({ app, page }) => {
  await page.setViewportSize({ width: 360, height: 480 })
  await app.openAs('driver', '/pages/form/return_car/save?order_id=MV260841005')
  await expect(button(app, '换车 记录')).toBeVisible()
  const confirm = await button(app, '确认').boundingBox()
  for (const name of ['订单 记录', '取车 记录', '换车 记录']) {
    const box = await button(app, name).boundingBox()
    expect(box?.y).toBeGreaterThan((confirm?.y ?? 0) + (confirm?.height ?? 0))
  }
})
