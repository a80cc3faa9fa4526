/*
 * Plays gestures of a hand on a touch screen that ordinary clicks would not reproduce: a tap
 * straight after a stroke, and a broad thumb just beside its target. Positions are measured first
 * and the input is then sent by coordinates, because a locator's own click or tap would wait until
 * the control is ready and so hide a lost first tap.
 */
import type { Locator } from '@playwright/test'
import { CONVERSATION_LIST } from './support/conversations.ts'
import { field } from './support/formSteps.ts'
import { replaceMouse } from './support/hands.ts'
import { expect, test } from './support/index.ts'
import { button, dialog } from './support/screen.ts'

async function middleOf(control: Locator) {
  // Hovering scrolls the control into view, so the box measured next lies inside the viewport,
  // where raw input can reach it.
  await control.hover()
  const { x = 0, y = 0, width = 0, height = 0 } = (await control.boundingBox()) ?? {}
  return { x: x + width / 2, y: y + height / 2 }
}

/** Draws or drags briskly downwards from the middle of the control, and taps the button right after. */
async function strokeAndTap(from: Locator, next: Locator) {
  const { mouse, touchscreen } = from.page()
  // Both points are measured before the stroke. Measuring moves the mouse and takes time, so doing
  // it between the stroke and the tap would spoil the quick succession.
  const target = await middleOf(next)
  const { x, y } = await middleOf(from)
  await mouse.move(x, y)
  await mouse.down()
  // Several moves make a path that a drawing board or a drag handler can follow; a single jump
  // would give it just one point.
  await mouse.move(x, y + 130, { steps: 6 })
  await mouse.up()
  await touchscreen.tap(target.x, target.y)
}

test.beforeEach(({ page }) => replaceMouse(page))

test('a signature is confirmed by the first tap after its last stroke', async ({ app, page }) => {
  await app.openAs('driver', '/pages/form/get_car/update?get_car_id=9&order_id=MV260841011')
  await field(app, '客户签字').getByRole('button').click()
  const board = page.getByRole('img', { name: '签名板' })
  // The stroke waits until the board no longer reports itself busy.
  await expect(board).toHaveAttribute('aria-busy', 'false')
  await strokeAndTap(board, button(dialog(app, '签名板'), '确认'))
  await expect(dialog(app, '签名板')).toBeHidden()
})

test('sort rules are saved by the first tap after one was dragged', async ({ app }) => {
  await app.openAs('manager', CONVERSATION_LIST)
  await button(app, '排序规则').click()
  await strokeAndTap(dialog(app).getByText('≡').first(), button(dialog(app), '完成'))
  await expect(dialog(app)).toBeHidden()
})

test('a thumb beside a radio button chooses it', async ({ app, page }) => {
  await app.openAs('driver', '/pages/form/inspection/save?car_id=1&car_number=1')
  await app.finishLaunch()
  const option = app.screen.getByRole('radio').first()
  await option.hover()
  const { x = 0, y = 0, height = 0 } = (await option.boundingBox()) ?? {}
  // A raw protocol session is used because touchscreen.tap takes no radius. The finger is centred
  // 4 pixels left of the option with a radius of 12, so it reaches from x - 16 to x + 8 and covers
  // the option's edge while its centre lies outside.
  const finger = await page.context().newCDPSession(page)
  // As broad as it is, the browser takes it for a tap on the button next to it.
  const touchPoints = [{ x: x - 4, y: y + height / 2, radiusX: 12, radiusY: 12 }]
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await expect(option).toBeChecked()
})
