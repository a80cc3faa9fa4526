/*
 * Checks live location sharing between people in a chat, from the tile that starts it to the
 * bubble that says it has ended. Some tests use two phones that really share; others let the
 * office push made-up members to one phone, which gives control over their names, avatars and
 * positions. The last two record what the page sends over its sockets, to prove that no position
 * leaves it unasked. Such a recording has to start before the socket in question opens.
 */
import { demoAccounts } from '../sandbox/core/staff.ts'
import { findBarriers } from './support/accessibility.ts'
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import { bubble, CHAT, messageRows, openChat, pretendIphone, sendText, tapTile } from './support/chatSteps.ts'
import { expect, test } from './support/index.ts'
import { MAP_SCRIPT } from './support/maps.ts'
import { button, tap } from './support/screen.ts'
import { startFromPush } from './ways/follow.ts'

const DIRECT = chats.managerAndDriver
const { manager, driver } = demoAccounts
const NARITA_STATION = { latitude: 35.7776, longitude: 140.3138 }
/** The position is reported every three seconds. */
const NEXT_REPORT = { timeout: 10_000 }

const map = (app: App) => app.screen.getByRole('img', { name: 'Map' })
const marker = (app: App, name: string) => app.screen.getByRole('img', { name })
const count = (app: App) => app.screen.getByRole('status')

/**
 * Works in page coordinates, so the map must lie under the point 60, 200. The move is split into
 * three so that the map sees a drag and not a single leap.
 */
async function dragMap({ page }: App) {
  await page.mouse.move(60, 200)
  await page.mouse.down()
  await page.mouse.move(70, 260, { steps: 3 })
  await page.mouse.up()
}

test('two people share their location, on either map, and leave one after the other', async ({
  app,
  secondApp,
}) => {
  // Has to come before the page opens. It decides the map: this phone lands on the Google page,
  // the other one on the plain page.
  await pretendIphone(secondApp)
  await secondApp.page.context().setGeolocation(NARITA_STATION)
  await Promise.all([openChat(app, 'manager', DIRECT), openChat(secondApp, 'driver', DIRECT)])
  await tapTile(app, '共享位置')
  await app.expectRoute('/pages/message/shareLocation')
  // Waiting for the first sharer makes sure there is a share to join.
  await expect(count(app)).toHaveText('1人共享')

  await tap(bubble(secondApp, `${manager.nickname} 正在共享实时位置`), '点击加入')
  await secondApp.expectRoute('/pages/message/shareLocationGoogle')
  for (const phone of [app, secondApp]) {
    await expect(count(phone)).toHaveText('2人共享')
    for (const { nickname } of [manager, driver]) await expect(marker(phone, nickname)).toBeInViewport()
    expect(await findBarriers(phone.page)).toEqual([])
  }

  // Side by side now: the dots' view closes in, but no further than its limit.
  await app.page.context().setGeolocation(NARITA_STATION)
  // Both are at the same point, where a view fitted to the dots could close in without end; it has
  // to stop at 16.
  await expect(map(secondApp)).toHaveAttribute('data-zoom', '16', NEXT_REPORT)

  await button(app, '结束共享').click()
  await app.expectRoute(CHAT)
  await expect(count(secondApp)).toHaveText('1人共享')
  await expect(marker(secondApp, manager.nickname)).toHaveCount(0)
  // One person is still sharing, so the one who left may join again. The bubble changes to "ended"
  // when the last one goes, even by the back button.
  await expect(bubble(app)).toContainText('点击加入')

  await secondApp.page.goBack()
  for (const phone of [app, secondApp]) await expect(bubble(phone)).toHaveText('实时位置共享已结束')
})

test('who stopped sharing during an interruption is gone from the map after it', async ({
  app,
  secondApp,
  office,
}) => {
  await Promise.all([openChat(app, 'manager', DIRECT), openChat(secondApp, 'driver', DIRECT)])
  for (const phone of [app, secondApp]) await tapTile(phone, '共享位置')
  await expect(count(app)).toHaveText('2人共享')

  // The manager's phone cannot hear the other one stop, so it must find out by itself once it is
  // connected again.
  await office.chat.cutOff('manager')
  await button(secondApp, '结束共享').click()
  await secondApp.expectRoute(CHAT)
  await office.chat.restore()
  // Without this wait the count could be read before the phone is back.
  await office.chat.expectSockets('manager')
  await expect(count(app)).toHaveText('1人共享')
  await expect(marker(app, driver.nickname)).toHaveCount(0)
  // The others see this one again.
  await expect(bubble(secondApp, `${manager.nickname} 正在共享实时位置`).last()).toContainText('点击加入')
})

test('a dragged map of dots holds still until "GPS", and one that failed loads later', async ({
  app,
  office,
}) => {
  // Speaks for user 9 without a third phone. No name is sent along, which is why the marker is
  // called 成员.
  const report = (point: object) =>
    office.chat.push('manager', {
      type: 'location_share_update',
      conversationId: DIRECT,
      fromUserId: 9,
      ...point,
    })
  await pretendIphone(app)
  await openChat(app, 'manager', DIRECT)
  // Fails the first request alone, so that the next attempt can bring the map.
  await app.fail(MAP_SCRIPT, 'abort', { times: 1 })
  await tapTile(app, '共享位置')
  await expect(app.screen.getByRole('alert')).toHaveText('Google Maps script load failed')
  await expect(marker(app, manager.nickname)).toBeVisible(NEXT_REPORT)
  await expect(app.screen.getByRole('alert')).toHaveCount(0)

  await dragMap(app)
  await report(NARITA_STATION)
  await expect(count(app)).toHaveText('2人共享')
  // The member is counted but stays out of view, as an update must not move a map that was
  // dragged.
  await expect(marker(app, '成员')).not.toBeInViewport()
  await button(app, 'GPS').click()
  // A slightly different latitude makes this a new position, which the view follows again after
  // "GPS".
  await report({ ...NARITA_STATION, latitude: 35.78 })
  await expect(marker(app, '成员')).toBeInViewport()
})

test('an avatar is cut round, and a newcomer brings everybody into a dragged view', async ({
  app,
  office,
  page,
}) => {
  const { buffer } = await app.jpeg()
  // Has to be in place before the newcomer arrives. The header lets the page read the picture from
  // another origin and cut it on a canvas.
  await page.route('**/admin-api/faces/9.jpg', (route) =>
    route.fulfill({
      body: buffer,
      contentType: 'image/jpeg',
      headers: { 'access-control-allow-origin': '*' },
    }),
  )
  await openChat(app, 'manager', DIRECT)
  await tapTile(app, '共享位置')
  await expect(marker(app, manager.nickname)).toHaveCSS('background-image', /mylocal\.png/)
  await dragMap(app)

  const start = { type: 'location_share_start', conversationId: DIRECT }
  // Comes without a position and with an avatar that does not load: the marker gets the stock
  // picture and does not pull the view along.
  await office.chat.push('manager', { ...start, fromUserId: 8, nickName: '不明', avatar: '/missing.jpg' })
  const newcomer = { fromUserId: 9, nickName: '高橋', avatar: '/faces/9.jpg', ...NARITA_STATION }
  // A start moves even a dragged map, unlike the mere update in the test before.
  await office.chat.push('manager', { ...start, ...newcomer })
  await expect(marker(app, '高橋')).toHaveCSS('background-image', /blob:/)
  await expect(marker(app, '高橋')).toBeInViewport()
  await expect(marker(app, '不明')).toHaveCSS('background-image', /test_tx\.png/)
  await expect(marker(app, '不明')).not.toBeInViewport()

  const opacities = await marker(app, '高橋').evaluate(async ({ style }) => {
    // Cuts url(" from the front and ") from the end, five and two characters, to leave the blob's
    // address.
    const icon = await (await fetch(style.backgroundImage.slice(5, -2))).blob()
    const pen = new OffscreenCanvas(40, 40).getContext('2d')
    pen?.drawImage(await createImageBitmap(icon), 0, 0, 40, 40)
    // Reads the opacity near the corner and in the middle of the 40 by 40 picture. A JPEG has no
    // transparency, so a 0 in the corner can only come from the cutting.
    return [1, 20].map((at) => pen?.getImageData(at, at, 1, 1).data[3])
  })
  expect(opacities).toEqual([0, 255])
})

/** Everything that the page sends over its sockets from now on. */
function recordFrames({ page }: App) {
  const frames: string[] = []
  page.on('websocket', (socket) => socket.on('framesent', ({ payload }) => frames.push(String(payload))))
  return () => frames.join()
}

test('a reload or a notification that names the share leads to its chat and shares nothing', async ({
  app,
}) => {
  await openChat(app, 'manager', DIRECT)
  await tapTile(app, '共享位置')
  await expect(count(app)).toHaveText('1人共享')
  const address = new URL(app.page.url()).hash.slice(1)
  // Started after sharing began, so the frames of that first, wanted share stay out of the record.
  const sent = recordFrames(app)

  for (const [way, open] of Object.entries({
    reload: () => app.page.reload(),
    notification: () => startFromPush(app, { type: 'order', path: address }),
  })) {
    await test.step(way, async () => {
      await open()
      await app.expectRoute(CHAT)
      await sendText(app, way)
      await expect(messageRows(app, way)).toContainText('已发送')
    })
  }
  // Proves that frames were recorded at all; without it the next check could pass on an empty
  // record.
  expect(sent()).toContain('notification')
  expect(sent()).not.toContain('location_share')
})

test('a position that comes after the page was left is shared with nobody', async ({ app, page }) => {
  const sent = recordFrames(app)
  await openChat(app, 'manager', DIRECT)
  await page.evaluate(() => {
    const ask = navigator.geolocation.getCurrentPosition.bind(navigator.geolocation)
    // Asks for the real position but keeps it back until the "fix" event. The mark on the body
    // tells that it has come. A reload would undo this, so it is set once the chat is open.
    navigator.geolocation.getCurrentPosition = (onFix) =>
      ask((fix) => {
        addEventListener('fix', () => onFix(fix))
        document.body.dataset.asked = ''
      })
  })
  await tapTile(app, '共享位置')
  await page.locator('body[data-asked]').waitFor({ state: 'attached' })
  await expect(count(app)).toHaveText('0人共享')
  await button(app, '返回').click()
  await app.expectRoute(CHAT)
  // The page is the same document as before, so the late position still reaches whoever asked for
  // it.
  await page.evaluate(() => dispatchEvent(new Event('fix')))

  // Sent after the position came: once this message is in the record, a share set off by that
  // position would have had its chance to be there too.
  await sendText(app, '之后')
  await expect.poll(sent).toContain('之后')
  expect(sent()).not.toContain('location_share')
})
