/*
 * Answers place searches and address lookups from the fixed list of places, nearest first. Both
 * searches run through nearestFirst and then answer, which shapes the results and calls back; the
 * geocoder takes the first hit and returns a promise instead.
 */
import { metresBetween, toLatLng, toPosition, type LatLng, type Position } from './geometry.ts'
import { places, type Place } from './places.ts'

const ADDRESS_REACH_METRES = 3000

interface Around {
  location: Position | LatLng
  radius: number
}

type Respond = (results: object[], status: string) => void

function nearestFirst({ location, radius }: Around) {
  const distanceOf = (place: Place) => metresBetween(place, toPosition(location))
  return places.filter((place) => distanceOf(place) <= radius).sort((a, b) => distanceOf(a) - distanceOf(b))
}

function answer(respond: Respond, found: Place[], addressField: 'vicinity' | 'formatted_address') {
  const results = found.map((place) => ({
    place_id: place.id,
    name: place.name,
    [addressField]: place.address,
    geometry: { location: toLatLng(place) },
  }))
  // Responds only after the caller has returned, even though the results are ready.
  setTimeout(() => respond(results, results.length > 0 ? 'OK' : 'ZERO_RESULTS'))
}

export class PlacesService {
  nearbySearch(around: Around, respond: Respond) {
    answer(respond, nearestFirst(around), 'vicinity')
  }

  /** The radius of a text search is a preference, not a limit. */
  textSearch({ query, location }: Around & { query: string }, respond: Respond) {
    // Each word may match in any of the three texts: "narita airport" finds the three terminals
    // there. An empty query becomes one empty word, which matches every place.
    const words = query.toLowerCase().split(/\s+/)
    const matches = ({ name, aliases, address }: Place) =>
      words.every((word) => `${name} ${aliases} ${address}`.toLowerCase().includes(word))
    answer(respond, nearestFirst({ location, radius: Infinity }).filter(matches), 'formatted_address')
  }
}

export class Geocoder {
  async geocode({ location }: Pick<Around, 'location'>) {
    const [nearest] = nearestFirst({ location, radius: ADDRESS_REACH_METRES })
    // Rejects the promise when no place lies within 3000 metres.
    if (!nearest) throw new Error('ZERO_RESULTS')
    return { results: [{ formatted_address: nearest.address }] }
  }
}
