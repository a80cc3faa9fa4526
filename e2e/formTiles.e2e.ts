/*
 * Checks the way from the form tiles to the record centre, and from there to a record, against the
 * list of form kinds in the source. A kind added there is covered without a change here, provided
 * that it has a type and a tile.
 */
import { formKinds, formRoute } from '../src/domain/form/kinds.ts'
import { expect, test } from './support/index.ts'
import { cards } from './support/screen.ts'

const HUB = '/pages/mine/index'
const RECORD_CENTRE = '/pages/form/record/index'

/**
 * Kinds without a type are left out, since the centre is opened by its form_type.
 */
const listedKinds = formKinds.filter(({ type }) => type)

test('every form tile of the hub opens the records of its own kind', async ({ app }) => {
  await app.openAs('admin', HUB)
  const tiles = app.screen.locator('section', { hasText: '表单管理' }).getByRole('button')
  // Receipts have no tile.
  await expect(tiles).toHaveCount(listedKinds.length - 1)
  // A set keeps equal addresses once, so two tiles that lead to the same records would leave it
  // smaller than the number of tiles.
  const opened = new Set<string>()
  // all() does not wait for elements to appear, so it relies on the count checked above. Its
  // locators look the tile up again by position, which lets them work after each return to the
  // hub.
  for (const tile of await tiles.all()) {
    await tile.click()
    await app.expectRoute(RECORD_CENTRE)
    opened.add(app.page.url())
    await app.page.goBack()
    await app.expectRoute(HUB)
  }
  expect(opened.size).toBe(listedKinds.length - 1)
})

test('a row of each kind in the record centre opens its record', async ({ app, office }) => {
  test.slow()
  // The centre opens on what waits for review.
  for (const collection of ['voucher', 'refund']) await office.patch(collection, 1, { status: 0 })
  await app.signIn('admin')
  for (const { key, type } of listedKinds) {
    await test.step(key, async () => {
      await app.open(`${RECORD_CENTRE}?form_type=${type}`)
      await cards(app).first().click()
      await app.expectRoute(formRoute(key, 'detail'))
      await expect(app.screen.getByRole('heading', { name: /详情|信息/ }).first()).toBeVisible()
    })
  }
})
