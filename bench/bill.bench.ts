/*
 * Times a keystroke in the quantity field of a bill with 100 rows, first in a purchase order and
 * then in a purchase-in. For each, the rows are patched into bill 1 before its edit page opens,
 * and nine keys are timed on the first row's card.
 */
import { itemInput } from '../e2e/support/erp.ts'
import { expect, test } from '../e2e/support/index.ts'
import { repeat, reportTimes } from './support/results.ts'
import { slowed, timeKey } from './support/stopwatch.ts'

/**
 * The work titles below spell this number out, so change them together.
 */
const ROWS = 100

test('bill', async ({ app, office, page }) => {
  const items = Array.from({ length: ROWS }, (_, index) => ({
    id: 1001 + index,
    productId: 1,
    warehouseId: 1,
    productPrice: 900,
    count: 1,
  }))
  await app.signIn('manager')

  for (const [work, collection, route] of [
    ['Keystroke in an order of 100 rows', 'erp-purchase-order', '/pages/erp/purchase/edit'],
    ['Keystroke in a purchase-in of 100 rows', 'erp-purchase-in', '/pages/erp/purchase/in-edit'],
  ] as const) {
    await office.patch(collection, 1, { items })
    await app.open(`${route}?id=1`)
    const count = itemInput(app.screen.locator('.vy-erp-item-card').first(), '数量')
    await count.fill('')
    reportTimes(work, await slowed(page, () => repeat(9, () => timeKey(page, '7'))), 50)
    await expect(count).toBeFocused()
    // Nine sevens prove that each timed key reached this field; a lost one would make its time
    // meaningless.
    await expect(count).toHaveValue('7'.repeat(9))
  }
})
