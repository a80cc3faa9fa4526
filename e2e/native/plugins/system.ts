/*
 * Answers the app's calls to the phone's system with fixed, successful results, so that no journey
 * stops at them. A test can press the back button.
 */
import type { Bridge } from '../bridge.ts'

const done = () => {}

export function fakeSystem(bridge: Bridge) {
  bridge.register('App', { minimizeApp: done })
  bridge.register('SplashScreen', { hide: done })
  bridge.register('Keyboard', {})
  bridge.register('FileOpener', { open: done })
  bridge.register('Device', {
    getInfo: () => ({ platform: 'android', osVersion: '15', manufacturer: 'Acme', model: 'A1' }),
  })
  // Returned to the test as well: changing it changes what the next request answers.
  const locationRights = { location: 'granted', coarseLocation: 'granted' }
  bridge.register('Geolocation', {
    requestPermissions: () => locationRights,
    getCurrentPosition: () => ({
      timestamp: Date.now(),
      coords: { latitude: 35.772, longitude: 140.3929, accuracy: 10 },
    }),
  })

  return {
    locationRights,
    pressBack: () => bridge.notify('App.backButton', { canGoBack: false }, { isRetained: true }),
  }
}
