import type { Point } from '@/domain/geo/location'
import { toNumber } from '@/domain/values'

export const toLatLng = ({ latitude, longitude }: Point): google.maps.LatLngLiteral => ({
  lat: latitude,
  lng: longitude,
})

/** The service gives coordinates as accessors or as plain numbers; a missing one reads 0. */
export const fromLatLng = (location?: google.maps.LatLng | google.maps.LatLngLiteral): Point => ({
  latitude: toNumber(typeof location?.lat === 'function' ? location.lat() : location?.lat),
  longitude: toNumber(typeof location?.lng === 'function' ? location.lng() : location?.lng),
})
