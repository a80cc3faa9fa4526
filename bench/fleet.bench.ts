/*
 * Times the tap that opens a car with 500 log entries. The entries are inserted before sign-in,
 * and each run opens the list afresh, waits for its single card and lets the page rest before the
 * clock starts.
 */
import { test } from '../e2e/support/index.ts'
import { cards } from '../e2e/support/screen.ts'
import { repeat, reportTimes } from './support/results.ts'
import { pause, slowed, timeTap } from './support/stopwatch.ts'

const ENTRIES = 500
/** The only car that is sold. */
const CAR_ID = 31

test('fleet', async ({ app, office, page }) => {
  const seeded = (await office.rows('carLogs')).filter(({ carId }) => carId === CAR_ID)
  // Cycles through the seeded entries and gives each copy its own id and time. Index 13 becomes
  // month 2, day 14, 13:13; days stop at 28, so they exist in every month.
  const added = Array.from({ length: ENTRIES - seeded.length }, (_, index) => ({
    ...seeded[index % seeded.length],
    id: 1000 + index,
    operTime: [2025, 1 + (index % 12), 1 + (index % 28), index % 24, index % 60, 0],
  }))
  await office.insert('carLogs', added)
  await app.signIn('manager')

  const times = await repeat(7, async () => {
    await app.open('/pages/mine/car/status?status=6')
    await cards(app).waitFor()
    await pause(page, 300)
    return slowed(page, () => timeTap(cards(app), '.log-entry'))
  })
  reportTimes('Opening a car with 500 log entries', times, 300)
})
