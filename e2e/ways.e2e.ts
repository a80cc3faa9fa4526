/*
 * Follows buttons, record rows and notifications to the pages they open. Here the ways behind
 * feature switches are walked together with the ordinary ones. The record test first patches
 * stored rows so that every kind has a card with a plate to tap, then goes from list to record to
 * car. The notification test plants a payload, starts the app and checks address and text.
 */
import { orderNumber } from '../sandbox/orders/seed.ts'
import { formKinds, formRoute } from '../src/domain/form/kinds.ts'
import { expect, test } from './support/index.ts'
import { cards, row, tab } from './support/screen.ts'
import { expectAddress, follow, startFromPush } from './ways/follow.ts'
import { junctions } from './ways/table.ts'

for (const [name, junction] of Object.entries(junctions)) {
  test(`every way from ${name} leads to its page`, ({ app }) =>
    follow(app, junction, [...junction.ways, ...(junction.switched ?? [])]))
}

test("a row of each kind in the record centre opens its record, and the record's plate its car", async ({
  app,
  office,
  page,
}) => {
  test.slow()
  // The centre opens on what waits for review.
  for (const collection of ['voucher', 'refund']) await office.patch(collection, 1, { status: 0 })
  // An expense need not name a car.
  await office.patch('day-expense', 6, { carId: 3, carNumber: '練馬 500 わ 18-00' })
  await app.openAs('admin', '/pages/index')
  // Kinds without a type are left out, as the address of the list is built from it.
  for (const { key, type } of formKinds.filter(({ type }) => type)) {
    await test.step(key, async () => {
      await page.goto(`/#/pages/form/record/index?form_type=${type}`)
      await cards(app).first().click()
      await expect(page).toHaveURL(new RegExp(`#${formRoute(key, 'detail')}\\?id=\\d+&index=0$`))
      const link = row(app, '车牌号').getByRole('button').last()
      // The plate is read before the tap, because the row goes away with its page.
      const plate = await link.innerText()
      await link.click()
      await app.expectRoute('/pages/mine/car/detail')
      await expect(app.screen.getByText(plate).first()).toBeVisible()
    })
  }
})

test('each kind of notification opens its page', async ({ app }) => {
  await app.signIn('driver')
  for (const [payload, address, shows] of [
    [{ type: 'im' }, 'message/index', '成田 配車チーム'],
    [{ type: 'order', orderNo: orderNumber(4) }, `order/orderDetail?orderId=${orderNumber(4)}`, '関西空港店'],
    [{ type: 'order', reminderType: 'urgent' }, 'message/reminder-list?tab=urgent', orderNumber(1)],
  ] as const) {
    await startFromPush(app, payload)
    await expectAddress(app, address)
    await expect(app.screen).toContainText(shows)
  }
  // Belongs to the last payload, whose address asks for the urgent tab.
  await expect(tab(app, '急单')).toHaveAttribute('aria-selected', 'true')
})
