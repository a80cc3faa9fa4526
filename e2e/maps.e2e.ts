import { expect, test } from './support/index.ts'
import { MAP_SCRIPT, nextFix } from './support/maps.ts'
import { MINE } from './support/pages.ts'
import { button, buttonWith } from './support/screen.ts'

const PICKER = '/pages/common/chooseLocation'
const VIEWER = '/pages/common/viewLocation'

test.beforeEach(({ app }) => app.signIn('manager'))

test('a map that fails to load says so for good, and nothing keeps loading', async ({ app, page }) => {
  await app.fail(MAP_SCRIPT, 'abort')
  await app.open(MINE)
  await Promise.all([nextFix(page), page.evaluate((route) => (location.hash = route), PICKER)])
  await expect(app.screen.getByRole('region', { name: '附近地点' })).toContainText('加载失败')
  await app.screen.getByRole('searchbox').fill('成田')
  await expect(app.screen.getByRole('region', { name: '搜索结果' })).toContainText('加载失败')
  await expect(app.screen.getByRole('alert')).toHaveText('Google Maps script load failed')
  await expect(button(app, '确定')).toBeDisabled()
  expect(app.calls(MAP_SCRIPT)).toHaveLength(1)
  await button(app, '取消').first().click()
  await app.expectRoute(MINE)

  await page.route('**/web-map/api.js?*', (route) => route.fulfill({ contentType: 'text/javascript' }))
  await app.open(VIEWER)
  await expect(app.screen.getByRole('alert')).toHaveText('Google Maps unavailable')
  await expect(app.screen.getByRole('heading', { name: '位置', exact: true })).toBeVisible()
  await expect(app.screen.getByText('35.68120, 139.76710')).toBeVisible()
})

for (const earliest of ['first', 'second']) {
  test(`a map script that hangs is asked for again, and the ${earliest} request may be answered first`, async ({
    app,
    page,
  }) => {
    async function openPicker() {
      const script = await app.hold(MAP_SCRIPT, { times: 1 })
      await page.evaluate((route) => (location.hash = route), PICKER)
      await script.arrived
      return script
    }
    await app.open(MINE)
    const first = await openPicker()
    await button(app, '取消').click()
    await app.expectRoute(MINE)
    const second = await openPicker()
    const [sooner, later] = earliest === 'first' ? [first, second] : [second, first]

    sooner.release()
    await expect(buttonWith(app, 'Current Location')).toBeVisible()
    await expect(button(app, '确定')).toBeEnabled()
    // Run twice, the service breaks the maps that it has drawn.
    await page.evaluate('google.maps.isFirst = true')
    later.release()
    await app.settle()
    expect(await page.evaluate('google.maps.isFirst')).toBe(true)
  })
}

test('the viewer marks the point and names it', async ({ app }) => {
  const title = '浅草寺 100%'
  await app.open(`${VIEWER}?lat=35.7148&lng=139.7967&title=${encodeURIComponent(title)}`)
  await expect(app.screen.getByRole('img', { name: title })).toBeInViewport()
  await expect(app.screen.getByRole('heading', { name: title })).toBeVisible()
  await expect(app.screen.getByText('35.71480, 139.79670')).toBeVisible()
  expect((await app.lastCall(MAP_SCRIPT)).query).not.toHaveProperty('libraries')

  await app.open(`${VIEWER}?latitude=35.7148&longitude=139.7967&address=${encodeURIComponent('台東区浅草')}`)
  await expect(app.screen.getByText('台東区浅草')).toBeVisible()
})
