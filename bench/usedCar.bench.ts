/*
 * Times single key presses in a form field that the sheet holds twice, with the page's processor
 * slowed, and checks the typed text before the times are reported.
 */
import { input } from '../e2e/support/formSteps.ts'
import { expect, test } from '../e2e/support/index.ts'
import { repeat, reportTimes } from './support/results.ts'
import { slowed, timeKey } from './support/stopwatch.ts'

const KEYS = 15

test.use({ build: 'full' })

test('used car', async ({ app, page }) => {
  await app.openAs('manager', '/pages/form/used/save?car_id=1')
  // The sheet has this field twice, so each key redraws two.
  const twins = input(app, '发动机型号')
  await twins.first().click()
  const times = await slowed(page, () => repeat(KEYS, () => timeKey(page, 'a')))
  // Only the first twin was clicked, so the letters in the last one show that the typing reached
  // both.
  await expect(twins.last()).toHaveValue('a'.repeat(KEYS))
  reportTimes('Keystroke in the used-car sheet', times, 50)
})
