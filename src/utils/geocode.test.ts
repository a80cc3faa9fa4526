/*
 * Checks how a GPS fix becomes a place with an address, and how the most exact reading is picked.
 * The map service is faked at the HTTP layer and the phone's position at the device layer, so the
 * code between them runs for real.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appConfig } from '@/config'
import * as http from '@/platform/http'
import * as device from '@/platform/location'
import { getEnhancedLocation, getGoogleLocation, resolvePlace } from './geocode'

/** A path without an answer is unreachable. */
function serve(answers: { translate?: object; geocoder?: object }) {
  return vi.spyOn(http, 'httpRequest').mockImplementation(async ({ url }) => {
    const data = url.includes('/translate') ? answers.translate : answers.geocoder
    if (!data) throw new Error('Network Error')
    return { status: 200, headers: {}, data }
  })
}

// Without a key no request would be made at all.
beforeEach(() => void (appConfig.chinaMap.key = 'key'))

// The faked translation is always 1, 2, so the resulting point shows whether it was used. The
// empty `recommend` is passed over for `rough`, which goes before the plain address.
test.each([
  ['Tokyo', 35.68, 139.77, false],
  ['Fukuoka', 33.59, 130.4, false],
  ['Shanghai', 31.23, 121.47, true],
  ['Harbin', 45.8, 126.63, true],
  ['Ishigaki', 24.34, 124.16, true],
])('a fix in %s (%d, %d) is translated: %s', async (_, latitude, longitude, isTranslated) => {
  serve({
    translate: { status: 0, locations: [{ lat: 1, lng: 2 }] },
    geocoder: {
      status: 0,
      result: { address: 'plain', formatted_addresses: { recommend: '', rough: 'rough' } },
    },
  })
  const point = isTranslated ? { latitude: 1, longitude: 2 } : { latitude, longitude }
  expect(await resolvePlace({ latitude, longitude })).toEqual({ address: 'rough', ...point })
})

// In the first case both requests throw; in the second the translation is empty and the geocoder's
// status is not 0. Either way the fix stays as it is and its coordinates, to six decimals, stand
// in for the address.
test.each([{}, { translate: { status: 0, locations: [] }, geocoder: { status: 311 } }])(
  'falls back to the bare fix when the service answers %j',
  async (answers) => {
    serve(answers)
    const fix = { latitude: 31.23, longitude: 121.47 }
    expect(await resolvePlace(fix)).toEqual({ address: '31.230000, 121.470000', ...fix })
  },
)

test('tells no map service where the user is when none is set up', async () => {
  appConfig.chinaMap.key = ''
  const request = serve({})
  const fix = { latitude: 35.68, longitude: 139.77 }
  expect(await resolvePlace(fix)).toEqual({ address: '35.680000, 139.770000', ...fix })
  expect(request).not.toHaveBeenCalled()
})

// The quick fix of 80 m counts as the first reading. In the first row 19 is under 20 m and ends
// the watch; in the second 50 is the fifth reading, so 30 wins and the later 5 is ignored.
test.each([
  [[60, 19, 5], 19],
  [[60, 30, 40, 50, 5], 30],
])('of the readings %j the enhanced fix takes %i m and stops watching', async (radii, best) => {
  const fix = (accuracy: number) => ({ latitude: 0, longitude: 0, altitude: null, accuracy })
  const stop = vi.fn()
  vi.spyOn(device, 'getLocation').mockResolvedValue(fix(80))
  vi.spyOn(device, 'watchLocation').mockImplementation((onFix) => {
    // Readings must come after `watchLocation` has returned, because the callback calls the `stop`
    // it returns.
    queueMicrotask(() => radii.forEach((radius) => onFix(fix(radius))))
    return stop
  })
  expect((await getEnhancedLocation()).accuracy).toBe(best)
  expect(stop).toHaveBeenCalled()
})

test('says so when no position can be had', async () => {
  vi.spyOn(device, 'getLocation').mockRejectedValue(new Error('denied'))
  await expect(getGoogleLocation()).rejects.toThrow('获取经纬度失败')
})
