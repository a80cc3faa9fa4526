import { boundsOf, type Point } from '@/domain/geo/location'
import { createMarkerLayer } from './markers'
import { createPlaceFinder } from './places'
import { fromLatLng, toLatLng } from './points'

/** The service takes a moment to settle on a zoom. */
const FIT_MS = 80

export type WebMap = ReturnType<typeof createWebMap>

/** Draws a map into the element, once `ensureGoogle` has loaded the service. */
export function createWebMap(container: HTMLElement | null, center: Point, zoom = 16) {
  if (!container) throw new Error('Map container not found')
  const map = new google.maps.Map(container, {
    center: toLatLng(center),
    zoom,
    disableDefaultUI: true,
    gestureHandling: 'greedy',
    clickableIcons: false,
  })

  return {
    getCenter: () => fromLatLng(map.getCenter()),
    setCenter: (point: Point) => map.setCenter(toLatLng(point)),
    panTo: (point: Point) => map.panTo(toLatLng(point)),
    setView(point: Point, level: number) {
      map.setCenter(toLatLng(point))
      map.setZoom(level)
    },
    /** `margin` is in pixels. `maxZoom` holds for this move only: the user may go closer. */
    fitPoints(points: Point[], { margin, maxZoom }: { margin: number; maxZoom: number }) {
      map.setOptions({ maxZoom })
      map.fitBounds(boundsOf(points), margin)
      setTimeout(() => map.setOptions({ maxZoom: null }), FIT_MS)
    },
    setMarkers: createMarkerLayer(map),
    addMarker: (point: Point, title: string) =>
      void new google.maps.Marker({ map, position: toLatLng(point), title }),
    /** Whenever the map has come to rest. */
    onIdle: (listener: () => void) => void map.addListener('idle', listener),
    onDragStart: (listener: () => void) => void map.addListener('dragstart', listener),
    /** Needs the places library. */
    createPlaceFinder: () => createPlaceFinder(map),
    removeListeners: () => google.maps.event.clearInstanceListeners(map),
  }
}
