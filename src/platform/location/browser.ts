import { toFix, type LocationSide } from './types'

export const browserLocation: LocationSide = {
  get: (options) =>
    new Promise((resolve, reject) => {
      navigator.geolocation.getCurrentPosition((position) => resolve(toFix(position)), reject, options)
    }),
  async watch(onFix, onError, options) {
    const id = navigator.geolocation.watchPosition((position) => onFix(toFix(position)), onError, options)
    return () => navigator.geolocation.clearWatch(id)
  },
}
