import type { Page } from '@playwright/test'
import { expect, test } from './support/index.ts'
import { MINE } from './support/pages.ts'
import { button, buttonWith } from './support/screen.ts'

const PICKER = '/pages/common/chooseLocation'
const VIEWER = '/pages/common/viewLocation'
const SCRIPT = 'GET /web-map/api.js'
/** The known address nearest to the test phone. */
const PHONE_ADDRESS = '千葉県成田市古込1-1'

/** What the picker hands back from now on. Listens as an opener would, on the bus that the build's chunks share. */
async function hearResults(page: Page) {
  const results: unknown[] = []
  await page.exposeFunction('hearResult', (place: unknown) => results.push(place))
  await page.evaluate(async () => {
    const chunks = performance
      .getEntriesByType('resource')
      .filter(({ name }) => /\/assets\/.+\.js$/.test(name))
    const modules: object[] = await Promise.all(chunks.map(({ name }) => import(name)))
    const bus = modules.flatMap(Object.values).find((value) => value?.all instanceof Map && value.emit)
    bus.on('chooseLocationResult', Reflect.get(window, 'hearResult'))
  })
  return results
}

/** Resolves once the phone has answered the page's next request for its position. */
const nextFix = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<void>((resolve) => {
        const ask = navigator.geolocation.getCurrentPosition.bind(navigator.geolocation)
        navigator.geolocation.getCurrentPosition = (onFix) => ask((fix) => resolve(onFix(fix)))
      }),
  )

test.beforeEach(({ app }) => app.signIn('manager'))

test('a place is found by name and handed back', async ({ app, page }) => {
  await app.open(PICKER)
  await expect(buttonWith(app, 'Current Location')).toContainText(PHONE_ADDRESS)
  const results = await hearResults(page)
  expect((await app.lastCall(SCRIPT)).query).toEqual({
    key: 'sandbox-web-map',
    libraries: 'places',
    language: 'zh-CN',
    region: 'JP',
  })

  const box = app.screen.getByRole('searchbox', { name: '搜索地点' })
  await box.fill('Atlantis')
  await expect(app.screen.getByText('未找到相关地点')).toBeVisible()
  await expect(app.screen.getByRole('alert')).toHaveCount(0)

  await box.fill('tokyo tower')
  await buttonWith(app, '東京タワー').click()
  await expect(box).toHaveValue('東京タワー')
  await expect(buttonWith(app, '増上寺')).toBeVisible()
  await expect(buttonWith(app, '東京タワー')).toHaveAttribute('aria-pressed', 'true')

  await button(app, '确定').click()
  await app.expectRoute(MINE)
  expect(results).toEqual([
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
  await app.open(MINE)
  const script = await app.hold(SCRIPT)
  await Promise.all([nextFix(page), page.evaluate((route) => (location.hash = route), PICKER)])
  await expect(button(app, '确定')).toBeDisabled()
  script.release()
  await expect(buttonWith(app, 'Current Location')).toContainText(PHONE_ADDRESS)
  const results = await hearResults(page)

  // Pulling the map up and to the right takes the pin south-west, to Higashi-Narita.
  await page.mouse.move(40, 380)
  await page.mouse.down()
  await page.mouse.move(300, 270, { steps: 4 })
  await page.mouse.up()
  await expect(buttonWith(app, 'Current Location')).toContainText('古込込前124')
  await expect(buttonWith(app, 'Current Location')).toHaveAttribute('aria-pressed', 'true')

  await button(app, '确定').click()
  await app.expectRoute(MINE)
  expect(results).toEqual([
    {
      name: 'Current Location',
      address: '千葉県成田市古込込前124',
      latitude: expect.closeTo(35.7701, 3),
      longitude: expect.closeTo(140.3873, 3),
      placeId: '',
    },
  ])
})

test('a map that fails to load says so for good, and nothing keeps loading', async ({ app, page }) => {
  await app.fail(SCRIPT, 'abort')
  await app.open(MINE)
  await Promise.all([nextFix(page), page.evaluate((route) => (location.hash = route), PICKER)])
  await expect(app.screen.getByText('暂无附近地点')).toBeVisible()
  await app.screen.getByRole('searchbox').fill('成田')
  await expect(app.screen.getByText('未找到相关地点')).toBeVisible()
  await expect(app.screen.getByRole('alert')).toHaveText('Google Maps script load failed')
  await expect(button(app, '确定')).toBeDisabled()
  expect(app.calls(SCRIPT)).toHaveLength(1)
  await button(app, '取消').first().click()
  await app.expectRoute(MINE)

  await page.route('**/web-map/api.js?*', (route) => route.fulfill({ contentType: 'text/javascript' }))
  await app.open(VIEWER)
  await expect(app.screen.getByRole('alert')).toHaveText('Google Maps unavailable')
  await expect(app.screen.getByRole('heading', { name: '位置', exact: true })).toBeVisible()
  await expect(app.screen.getByText('35.68120, 139.76710')).toBeVisible()
})

test('the viewer marks the point and names it', async ({ app }) => {
  const title = '浅草寺 100%'
  await app.open(`${VIEWER}?lat=35.7148&lng=139.7967&title=${encodeURIComponent(title)}`)
  await expect(app.screen.getByRole('img', { name: title })).toBeInViewport()
  await expect(app.screen.getByRole('heading', { name: title })).toBeVisible()
  await expect(app.screen.getByText('35.71480, 139.79670')).toBeVisible()
  expect((await app.lastCall(SCRIPT)).query).not.toHaveProperty('libraries')

  await app.open(`${VIEWER}?latitude=35.7148&longitude=139.7967&address=${encodeURIComponent('台東区浅草')}`)
  await expect(app.screen.getByText('台東区浅草')).toBeVisible()
})
