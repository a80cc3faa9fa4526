import type { Point } from './location'

/** What the place picker hands back. */
export interface PickedPlace extends Point {
  name: string
  address: string
  /** The map service's id; empty for the place under the pin. */
  placeId: string
}

/** A row of the picker. A coordinate that the service did not give is 0. */
export interface PlaceEntry extends PickedPlace {
  _id: string
}

/** Tokyo Station: where a map opens while no point is known. */
export const DEFAULT_CENTER: Point = { latitude: 35.6812, longitude: 139.7671 }

const PIN_ID = 'p_current'

export const placeUnderPin = ({ latitude, longitude }: Point, address = ''): PlaceEntry => ({
  _id: PIN_ID,
  name: 'Current Location',
  address,
  latitude,
  longitude,
  placeId: '',
})

export const isUnderPin = (place: PlaceEntry) => place._id === PIN_ID

export const hasCoordinates = ({ latitude, longitude }: Point) => Boolean(latitude && longitude)

const pointSignature = ({ latitude, longitude }: Point) => `${latitude.toFixed(6)}|${longitude.toFixed(6)}`

export const isSamePoint = (one: Point, other: Point) => pointSignature(one) === pointSignature(other)

/** Recognises a place across lists, which give it different row ids. */
export const getPoiSignature = (place: PlaceEntry) => `${place.name}|${pointSignature(place)}`

export const formatLatLng = ({ latitude, longitude }: Point) =>
  `${latitude.toFixed(5)}, ${longitude.toFixed(5)}`

export const PLACES_ERROR_PREFIX = 'Google POI '

/** Empty when the status is no failure. These texts are English in every language. */
export function formatPlacesStatusError(status: string): string {
  if (['', 'OK', 'ZERO_RESULTS'].includes(status)) return ''
  if (status === 'REQUEST_DENIED')
    return 'Google POI request denied. Check billing and Places API permissions.'
  if (status === 'OVER_QUERY_LIMIT') return 'Google POI quota exceeded. Check Google Maps usage limits.'
  return `Google POI unavailable (${status})`
}
