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
  bridge.register('Geolocation', {
    getCurrentPosition: () => ({
      timestamp: Date.now(),
      coords: { latitude: 35.772, longitude: 140.3929, accuracy: 10 },
    }),
  })

  return {
    pressBack: () => bridge.notify('App.backButton', { canGoBack: false }, { isRetained: true }),
  }
}
