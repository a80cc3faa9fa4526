/*
 * Replaces the browser side's `get` with a spy and takes `getBestLocation` through a timeout and
 * then a refusal.
 */
import { expect, test, vi } from 'vitest'
import { getBestLocation } from '.'
import { browserLocation } from './browser'

test('settles for a rough fix when the exact one is late, but does not ask twice after a refusal', async () => {
  const rough = { latitude: 35.77, longitude: 140.39, accuracy: 900, altitude: null }
  const get = vi.spyOn(browserLocation, 'get').mockResolvedValue(rough)

  // Rejects the next call alone; the rough retry falls through to the default `rough`.
  get.mockRejectedValueOnce({ code: 3 })
  expect(await getBestLocation()).toBe(rough)
  expect(get.mock.calls.map(([options]) => options.enableHighAccuracy)).toEqual([true, false])

  get.mockRejectedValueOnce({ code: 1 })
  await expect(getBestLocation()).rejects.toEqual({ code: 1 })
})
