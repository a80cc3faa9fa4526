/*
 * Keeps a map's markers in step with a list. `createMarkerLayer` holds the markers drawn last, by
 * id, in a closure; each call of its function carries those still wanted into a new `Map`,
 * restyles them through `optionsOf` and takes the rest off. The caller passes the whole list each
 * time, and an empty one clears the layer.
 */
import type { Point } from '@/domain/geo/location'
import { toLatLng } from './points'

type Look = { color: string; shortLabel: string } | { picture: string }

/** A lettered dot or a picture, centred on its point. */
export type MapMarker = Point & Look & { id: string; title: string }

const PICTURE_SIZE = 40

function optionsOf(look: Look): google.maps.MarkerOptions {
  if ('picture' in look) {
    const scaledSize = new google.maps.Size(PICTURE_SIZE, PICTURE_SIZE)
    // Half of 40 puts the anchor at 20, 20; without it the picture would stand on its point by its
    // bottom edge.
    const anchor = new google.maps.Point(PICTURE_SIZE / 2, PICTURE_SIZE / 2)
    return { icon: { url: look.picture, scaledSize, anchor } }
  }
  const fill = { fillColor: look.color, fillOpacity: 1 }
  return {
    icon: { path: google.maps.SymbolPath.CIRCLE, scale: 10, ...fill, strokeColor: '#fff', strokeWeight: 2 },
    label: { text: look.shortLabel, color: '#fff', fontSize: '11px', fontWeight: '600' },
  }
}

/** Gives the function that draws exactly these markers. One that was drawn before is changed in place. */
export function createMarkerLayer(map: google.maps.Map) {
  let drawn = new Map<string, google.maps.Marker>()

  return function setMarkers(markers: MapMarker[]) {
    const unused = drawn
    drawn = new Map()
    for (const one of markers) {
      const marker = unused.get(one.id) ?? new google.maps.Marker({ map, position: toLatLng(one) })
      marker.setOptions({ position: toLatLng(one), title: one.title, ...optionsOf(one) })
      unused.delete(one.id)
      // When an id comes twice in one list, the second gets a new marker, and the first must leave
      // the map here, before `drawn` forgets it. The last one wins.
      drawn.get(one.id)?.setMap(null)
      drawn.set(one.id, marker)
    }
    for (const marker of unused.values()) marker.setMap(null)
  }
}
