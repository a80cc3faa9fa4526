import { chooseSide } from '../runtime'
import { browserLocation } from './browser'
import { locationFailureOf } from './failure'
import type { LocationFix, LocationOptions, LocationSide } from './types'

export { locationFailureOf }
export { openLocation } from './systemMap'
export type { LocationFix } from './types'

const side = chooseSide<LocationSide>({
  browser: () => browserLocation,
  native: async () => (await import('./native')).nativeLocation,
})

const defaults: LocationOptions = { enableHighAccuracy: true, timeout: 10_000 }

/** A request that fails counts as refused. */
export const requestLocationPermission = () =>
  side()
    .then((location) => location.requestPermission())
    .catch(() => false)

export async function getLocation(options: LocationOptions = {}): Promise<LocationFix> {
  return (await side()).get({ ...defaults, ...options })
}

/** An exact fix, or a rough one when none has come in five seconds: a garage or a terminal sees no satellites. */
export async function getBestLocation(): Promise<LocationFix> {
  try {
    return await getLocation({ enableHighAccuracy: true, timeout: 5000 })
  } catch (error) {
    const failure = locationFailureOf(error)
    if (failure !== 'timeout' && failure !== 'unavailable') throw error
    return getLocation({ enableHighAccuracy: false, maximumAge: 60_000 })
  }
}

/** Reports fixes until the returned function is called. */
export function watchLocation(
  onFix: (fix: LocationFix) => void,
  onError: (error: unknown) => void,
  options: LocationOptions = {},
): () => void {
  const watch = side()
    .then((location) => location.watch(onFix, onError, { ...defaults, ...options }))
    .catch(onError)
  return () => void watch.then((stop) => stop?.())
}
