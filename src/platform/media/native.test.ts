/*
 * Calls `chooseImages` three times while `takePhoto` never settles, to see which taps reach the
 * camera.
 */
import { Camera } from '@capacitor/camera'
import { expect, it, vi } from 'vitest'
import { nativeMedia } from './native'

vi.mock('@capacitor/camera', async (original) => ({
  ...(await original<object>()),
  Camera: { takePhoto: vi.fn(() => new Promise(() => {})) },
}))

it('opens one camera for a double tap, and another for a tap after one that was never answered', async () => {
  vi.useFakeTimers({ toFake: ['performance'] })
  const tap = () => nativeMedia.chooseImages('camera', 1, {})
  void tap()
  await expect(tap()).rejects.toThrow('cancel')
  // At 2000 ms the elapsed time is no longer below `DOUBLE_TAP_MS`, so the third tap passes.
  vi.advanceTimersByTime(2000)
  void tap()
  expect(Camera.takePhoto).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
