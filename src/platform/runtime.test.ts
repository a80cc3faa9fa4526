/*
 * Checks that faked globals lead the runtime module to the right app and platform.
 */
import { afterEach, expect, it, vi } from 'vitest'

afterEach(() => vi.unstubAllGlobals())

it.each([
  ['the Android app', 'Linux; Android 15', ['Capacitor', 'androidBridge'], true, 'android'],
  ['the app on an iPad', 'Macintosh; Intel Mac OS X', ['Capacitor', 'webkit'], true, 'ios'],
  ['a browser on an iPhone', 'iPhone; CPU iPhone OS 18_0', ['webkit'], false, 'ios'],
  ['a browser on a Mac', 'Macintosh; Intel Mac OS X', [], false, 'android'],
])('recognises %s', async (_, userAgent, bridge, isNative, platformName) => {
  // The module works out its constants once, on evaluation, so each row needs a fresh import after
  // its globals are set.
  vi.resetModules()
  vi.stubGlobal('navigator', { userAgent })
  for (const name of bridge) vi.stubGlobal(name, {})
  expect(await import('./runtime')).toMatchObject({ isNative, platformName })
})
