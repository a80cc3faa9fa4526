import { isBlank } from '@/domain/values'

export interface Point {
  latitude: number
  longitude: number
}

/** A form's place: GCJ-02 coordinates inside mainland China, WGS-84 elsewhere. All null once cleared. */
export interface FormLocation {
  address: string | null
  latitude: number | null
  longitude: number | null
}

const toDegrees = (value: unknown) => (isBlank(value) ? NaN : Number(value))

/** Null unless both coordinates are there; a missing one must not read as 0. */
export function toPoint(latitude: unknown, longitude: unknown): Point | null {
  const point = { latitude: toDegrees(latitude), longitude: toDegrees(longitude) }
  return Number.isFinite(point.latitude) && Number.isFinite(point.longitude) ? point : null
}

/** A rough box around the mainland, less the corner that holds Korea and Japan. */
export function isInMainlandChina({ latitude, longitude }: Point): boolean {
  const isInBox = latitude >= 18 && latitude <= 54 && longitude >= 73 && longitude <= 135.1
  return isInBox && !(longitude > 125 && latitude < 42)
}

export const formatPoint = ({ latitude, longitude }: Point) =>
  `${latitude.toFixed(6)}, ${longitude.toFixed(6)}`

/** An empty coordinate reads as 0 and passes. */
export const isLocationComplete = (address: unknown, latitude: unknown, longitude: unknown): boolean =>
  !!address && [latitude, longitude].every((degrees) => Number.isFinite(Number(degrees ?? 0)))

/** The smallest box around one point or more. */
export function boundsOf(points: Point[]) {
  const latitudes = points.map(({ latitude }) => latitude)
  const longitudes = points.map(({ longitude }) => longitude)
  return {
    north: Math.max(...latitudes),
    south: Math.min(...latitudes),
    east: Math.max(...longitudes),
    west: Math.min(...longitudes),
  }
}
