import type { Point } from '@/domain/geo/location'
import { createPlaceFinder } from './places'
import { fromLatLng, toLatLng } from './points'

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
    addMarker: (point: Point, title: string) =>
      void new google.maps.Marker({ map, position: toLatLng(point), title }),
    /** Whenever the map has come to rest. */
    onIdle: (listener: () => void) => void map.addListener('idle', listener),
    /** Needs the places library. */
    createPlaceFinder: () => createPlaceFinder(map),
    removeListeners: () => google.maps.event.clearInstanceListeners(map),
  }
}
