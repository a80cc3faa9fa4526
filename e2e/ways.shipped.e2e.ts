/*
 * Walks the same junctions as they stand with the feature switches off: ordinary ways work and
 * switched ones are not offered. A chat notification must end in a toast and on the order list.
 */
import { expect, test } from './support/index.ts'
import { ORDER_LIST } from './support/pages.ts'
import { expectAddress, follow, startFromPush, wayNamed } from './ways/follow.ts'
import { junctions } from './ways/table.ts'

for (const [name, junction] of Object.entries(junctions)) {
  test(`every way from ${name} leads to its page, and none to a switched-off feature`, async ({ app }) => {
    await follow(app, junction, junction.ways)
    // follow ends on the junction's own page, so its buttons can be looked for at once. The
    // visible ones come first, since toBeHidden would also pass on a page that has not been drawn
    // yet.
    for (const [open] of junction.ways) await expect(wayNamed(app, junction, open)).toBeVisible()
    for (const [closed] of junction.switched ?? []) await expect(wayNamed(app, junction, closed)).toBeHidden()
  })
}

test("an order's notification opens its order, and a chat's is turned away", async ({ app }) => {
  await app.signIn('driver')
  await startFromPush(app, { type: 'order', orderDbId: 3 })
  await expectAddress(app, 'order/orderDetail?id=3')

  await startFromPush(app, { type: 'im_message', conversationId: 4 })
  await app.expectToast('暂无页面访问权限')
  await app.expectRoute(ORDER_LIST)
})
