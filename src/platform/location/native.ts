/*
 * Fits the Capacitor geolocation plug-in to `LocationSide`, putting every position through `toFix`
 * on its way to the caller.
 */
import { Geolocation } from '@capacitor/geolocation'
import { toFix, type LocationSide } from './types'

export const nativeLocation: LocationSide = {
  async requestPermission() {
    const { location, coarseLocation } = await Geolocation.requestPermissions()
    return location === 'granted' || coarseLocation === 'granted'
  },
  get: async (options) => toFix(await Geolocation.getCurrentPosition(options)),
  async watch(onFix, onError, options) {
    const id = await Geolocation.watchPosition(options, (position, error) => {
      if (position) onFix(toFix(position))
      else onError(error)
    })
    // The id is known only after the await, so the stop function is made here.
    return () => void Geolocation.clearWatch({ id })
  },
}
