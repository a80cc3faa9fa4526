/** A position in WGS-84; `accuracy` is its radius in metres. */
export interface LocationFix {
  latitude: number
  longitude: number
  accuracy: number
  altitude: number | null
}

export type LocationOptions = PositionOptions

export interface LocationSide {
  /** False when the user has refused; a rough position is enough. */
  requestPermission(): Promise<boolean>
  get(options: LocationOptions): Promise<LocationFix>
  /** Resolves with the function that stops the watch. */
  watch(
    onFix: (fix: LocationFix) => void,
    onError: (error: unknown) => void,
    options: LocationOptions,
  ): Promise<() => void>
}

export function toFix({ coords: { latitude, longitude, accuracy, altitude } }: { coords: LocationFix }) {
  return { latitude, longitude, accuracy, altitude }
}
