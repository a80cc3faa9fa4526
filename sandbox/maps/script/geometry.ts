/**
 * Converts between degrees and the pixels of a flat world map, and measures distances on that same
 * plane. Positions are plain numbers inside and lat() and lng() functions where the service hands
 * them out; toPosition accepts both. toPixel and fromPixel undo each other only when given the
 * same zoom.
 */
export interface Position {
  lat: number
  lng: number
}

/** A position as the service hands it out. */
export interface LatLng {
  lat(): number
  lng(): number
}

export interface Pixel {
  x: number
  y: number
}

export const toLatLng = ({ lat, lng }: Position): LatLng => ({ lat: () => lat, lng: () => lng })

export const toPosition = ({ lat, lng }: Position | LatLng): Position => ({
  lat: typeof lat === 'function' ? lat() : lat,
  lng: typeof lng === 'function' ? lng() : lng,
})

// The world is drawn flat, in the proportions it has around Tokyo.
const LONGITUDE_SHRINK = 0.812
const METRES_PER_DEGREE = 111_000

/**
 * Zoom 0 fits 360 degrees into 256 pixels and every step doubles that, so zoom 1 has 512.
 */
const pixelsPerDegree = (zoom: number) => (256 * 2 ** zoom) / 360

export const toPixel = ({ lat, lng }: Position, zoom: number): Pixel => ({
  x: lng * pixelsPerDegree(zoom),
  y: (-lat * pixelsPerDegree(zoom)) / LONGITUDE_SHRINK,
})

export const fromPixel = ({ x, y }: Pixel, zoom: number): Position => ({
  lat: (-y * LONGITUDE_SHRINK) / pixelsPerDegree(zoom),
  lng: x / pixelsPerDegree(zoom),
})

export const metresBetween = (one: Position, other: Position) =>
  Math.hypot(one.lat - other.lat, (one.lng - other.lng) * LONGITUDE_SHRINK) * METRES_PER_DEGREE
