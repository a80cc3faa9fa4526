import { chooseSide } from '../runtime'
import { browserLocation } from './browser'
import type { LocationFix, LocationOptions, LocationSide } from './types'

export { locationFailureOf } from './failure'
export { openLocation } from './systemMap'
export type { LocationFix } from './types'

const side = chooseSide<LocationSide>({
  browser: () => browserLocation,
  native: async () => (await import('./native')).nativeLocation,
})

const defaults: LocationOptions = { enableHighAccuracy: true, timeout: 10_000 }

export async function getLocation(options: LocationOptions = {}): Promise<LocationFix> {
  return (await side()).get({ ...defaults, ...options })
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
