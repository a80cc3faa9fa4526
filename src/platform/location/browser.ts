import { toFix, type LocationSide } from './types'

export const browserLocation: LocationSide = {
  // A browser asks by itself, with the first position.
  requestPermission: async () =>
    (await navigator.permissions.query({ name: 'geolocation' })).state !== 'denied',
  get: (options) =>
    new Promise((resolve, reject) => {
      navigator.geolocation.getCurrentPosition((position) => resolve(toFix(position)), reject, options)
    }),
  async watch(onFix, onError, options) {
    const id = navigator.geolocation.watchPosition((position) => onFix(toFix(position)), onError, options)
    return () => navigator.geolocation.clearWatch(id)
  },
}
