/*
 * Runs the place picker against the opener page, which starts a pick and shows each result it is
 * handed. One test goes through the search box, the other through the phone's position and a drag
 * of the map. Both end by confirming and comparing the whole list of results, so a lost, doubled
 * or misdirected result would show.
 */
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { MAP_SCRIPT, nextFix } from './support/maps.ts'
import { button, buttonWith, tap } from './support/screen.ts'

/** The known address nearest to the test phone. */
const PHONE_ADDRESS = '千葉県成田市古込1-1'

/** What the opener has been handed, pick by pick. */
const results = async (app: App) =>
  (await app.screen.locator('[data-result]').allTextContents()).map((text): unknown => JSON.parse(text))

test.beforeEach(({ app }) => app.open('/opener'))

test('a place is found by name and handed to the pick that asked for it', async ({ app }) => {
  // The first pick is cancelled and must yield 'nothing'. The second must then get its own place,
  // not the answer of the first.
  await tap(app, 'Pick')
  await tap(app, '取消')
  await tap(app, 'Pick')
  await expect(buttonWith(app, 'Current Location')).toContainText(PHONE_ADDRESS)
  expect((await app.lastCall(MAP_SCRIPT)).query).toMatchObject({
    key: 'sandbox-web-map',
    libraries: 'places',
    language: 'zh-CN',
    region: 'JP',
  })

  const box = app.screen.getByRole('searchbox', { name: '搜索地点' })
  await box.fill('Atlantis')
  await expect(app.screen.getByText('未找到相关地点')).toBeVisible()
  // A search without hits is an ordinary outcome and must not be announced as an error.
  await expect(app.screen.getByRole('alert')).toHaveCount(0)

  await box.fill('tokyo tower')
  await buttonWith(app, '東京タワー').click()
  await expect(box).toHaveValue('東京タワー')
  // Choosing a hit also lists its surroundings, with the chosen place still marked.
  await expect(buttonWith(app, '増上寺')).toBeVisible()
  await expect(buttonWith(app, '東京タワー')).toHaveAttribute('aria-pressed', 'true')

  await button(app, '确定').click()
  await expect
    .poll(() => results(app))
    .toEqual([
      'nothing',
      {
        name: '東京タワー',
        address: '東京都港区芝公園4-2-8',
        latitude: 35.6586,
        longitude: 139.7454,
        placeId: 'place-7',
      },
    ])
})

test('an early fix opens the map, and the place under the pin follows a drag', async ({ app, page }) => {
  // Holding the map script lets the position arrive before there is a map to show it on. Until the
  // release nothing can be confirmed.
  const script = await app.hold(MAP_SCRIPT)
  // The wait for the fix is started before the tap.
  await Promise.all([nextFix(page), tap(app, 'Pick')])
  await expect(button(app, '确定')).toBeDisabled()
  script.release()
  await expect(buttonWith(app, 'Current Location')).toContainText(PHONE_ADDRESS)

  // Pulling the map up and to the right takes the pin south-west, to Higashi-Narita.
  await page.mouse.move(40, 380)
  await page.mouse.down()
  // The pointer goes 260 pixels right and 110 up, in several moves so that the map sees a drag
  // rather than a jump.
  await page.mouse.move(300, 270, { steps: 4 })
  await page.mouse.up()
  await expect(buttonWith(app, 'Current Location')).toContainText('古込込前124')
  await expect(buttonWith(app, 'Current Location')).toHaveAttribute('aria-pressed', 'true')

  await button(app, '确定').click()
  await expect
    .poll(() => results(app))
    .toEqual([
      {
        name: 'Current Location',
        address: '千葉県成田市古込込前124',
        latitude: expect.closeTo(35.7701, 3),
        longitude: expect.closeTo(140.3873, 3),
        placeId: '',
      },
    ])
})
