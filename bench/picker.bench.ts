/*
 * Times the opening of a car picker with 5,000 rows and the first search key typed in it. The
 * office's cars are filled up to that number before sign-in, and each run launches the app again
 * and goes through the filter dialog to the plate field.
 */
import { test } from '../e2e/support/index.ts'
import { ORDER_LIST } from '../e2e/support/pages.ts'
import { dialog } from '../e2e/support/screen.ts'
import { repeat, reportTimes } from './support/results.ts'
import { slowed, timeKey, timeTap } from './support/stopwatch.ts'

const ROWS = 5000
/**
 * Matches an option that declares itself one of 5,000, so the full list is recognised without
 * counting drawn rows.
 */
const WHOLE_LIST = `[role=option][aria-setsize="${ROWS}"]`

test('picker', async ({ app, office, page }) => {
  const cars = await office.rows('cars')
  // Copies the first car with a new id and a plate of its own, so that a search for a digit keeps
  // some rows and drops others.
  const added = Array.from({ length: ROWS - cars.length }, (_, index) => ({
    ...cars[0],
    id: 1000 + index,
    carNumber: `成田 500 わ ${1000 + index}`,
  }))
  await office.insert('cars', added)
  await app.signIn('manager')

  // The first opening after a launch and the first key in it, which are the slowest.
  const runs = await repeat(7, async () => {
    await app.open(ORDER_LIST)
    await app.screen.getByRole('button', { name: '筛选' }).click()
    const plateField = dialog(app).getByRole('button', { name: '车牌号' })
    await plateField.waitFor()
    // The key can be timed only after the picker is open and its search box has the focus;
    // focusing lies outside both times.
    return slowed(page, async () => {
      const opening = await timeTap(plateField, WHOLE_LIST)
      await dialog(app).getByRole('searchbox').focus()
      return { opening, key: await timeKey(page, '7', `[role=option]:not(${WHOLE_LIST})`) }
    })
  })
  const times = (name: 'opening' | 'key') => runs.map((run) => run[name])
  reportTimes('Opening a picker of 5,000 rows', times('opening'), 200)
  reportTimes('A search keystroke in it', times('key'), 50)
})
