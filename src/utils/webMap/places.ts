/*
 * Asks Google's places and geocoding services about a map's surroundings and shapes the answers
 * into `PlaceEntry` items. Both lookups go through `askPlaces`, which wraps the callback in a
 * promise, and `toEntry`, which converts each result. A failed places status does not reject:
 * callers learn of it from `status`.
 */
import type { Point } from '@/domain/geo/location'
import { formatPlacesStatusError, hasCoordinates, type PlaceEntry } from '@/domain/geo/place'
import { fromLatLng, toLatLng } from './points'

const NEARBY_METRES = 1000
const SEARCH_METRES = 3000

export type PlaceFinder = ReturnType<typeof createPlaceFinder>

export interface PlacesAnswer {
  items: PlaceEntry[]
  status: string
}

export interface NearbyAnswer extends PlacesAnswer {
  address: string
}

type PlaceResult = google.maps.places.PlaceResult
type Respond = (results: PlaceResult[] | null, status: string) => void

/**
 * A result without a place id is named by its position, so the first of a search gets `s_0`. The
 * prefix keeps the ids of the two lookups apart, and characters other than letters, digits, `_`
 * and `-` are dropped.
 */
const toEntry =
  (prefix: string) =>
  (result: PlaceResult, index: number): PlaceEntry => ({
    _id: `${prefix}_${String(result.place_id || index).replace(/[^\w-]/g, '')}`,
    name: result.name || '',
    address: result.formatted_address || result.vicinity || '',
    ...fromLatLng(result.geometry?.location),
    placeId: result.place_id || '',
  })

/** The first page of an answer; a failure is a status and no items. */
const askPlaces = (prefix: 'p' | 's', ask: (respond: Respond) => void) =>
  new Promise<PlacesAnswer>((resolve) => {
    ask((results, status) => {
      if (formatPlacesStatusError(status || '')) console.error('[webMap] Places request failed:', status)
      resolve({ items: status === 'OK' && results ? results.map(toEntry(prefix)) : [], status: status || '' })
    })
  })

export function createPlaceFinder(map: google.maps.Map) {
  const service = new google.maps.places.PlacesService(map)
  const geocoder = new google.maps.Geocoder()

  // A point without an address is still a place.
  const addressAt = (location: google.maps.LatLngLiteral) =>
    geocoder.geocode({ location }).then(
      ({ results }) => results[0]?.formatted_address || '',
      () => '',
    )

  return {
    /** The point's address, and the places around it. */
    async nearby(center: Point): Promise<NearbyAnswer> {
      const location = toLatLng(center)
      // The two requests run side by side. `addressAt` turns its own failure into an empty text,
      // because a rejection here would lose the places too.
      const [address, { items, status }] = await Promise.all([
        addressAt(location),
        askPlaces('p', (respond) => service.nearbySearch({ location, radius: NEARBY_METRES }, respond)),
      ])
      return { address, items: items.filter(hasCoordinates), status }
    },

    /** Places by name, those around the map's centre first. */
    search(query: string) {
      // The centre is read at each call, so a search follows a map that has been moved.
      const request = { query, location: map.getCenter(), radius: SEARCH_METRES }
      return askPlaces('s', (respond) => service.textSearch(request, respond))
    },
  }
}
