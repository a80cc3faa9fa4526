import { appConfig } from '@/config'
import { formatPoint, isInMainlandChina, toPoint, type Point } from '@/domain/geo/location'
import { isRecord, toRecord, toText } from '@/domain/values'
import { httpRequest } from '@/platform/http'
import { getLocation, watchLocation, type LocationFix } from '@/platform/location'

const ENOUGH_READINGS = 5
const GOOD_ACCURACY_METRES = 20
/** The submit of a form may wait for it, and a place without its address will do. */
const CHINA_MAP_TIMEOUT_MS = 10_000

/** The service's answer; null when it has none to give. It is not ours, so it gets none of our headers. */
async function askChinaMap(path: string, query: Record<string, string>) {
  const { baseUrl, key } = appConfig.chinaMap
  // Without a key the service only refuses, and would learn for nothing where the user is.
  if (!key) return null
  try {
    const url = `${baseUrl}${path}?${new URLSearchParams({ key, ...query })}`
    const { data } = await httpRequest({ url, timeout: CHINA_MAP_TIMEOUT_MS })
    return isRecord(data) && data.status === 0 ? data : null
  } catch {
    // A place without its translation or its address is still a place.
    return null
  }
}

const pointText = ({ latitude, longitude }: Point) => `${latitude},${longitude}`

/** Maps of mainland China use a datum of their own; anywhere else a GPS fix stays as it is. */
async function toLocalDatum(fix: Point): Promise<Point> {
  if (!isInMainlandChina(fix)) return fix
  const answer = await askChinaMap('/ws/coord/v1/translate', { locations: pointText(fix), type: '1' })
  const first: unknown = Array.isArray(answer?.locations) && answer.locations[0]
  return (isRecord(first) && toPoint(first.lat, first.lng)) || fix
}

function getAddressFromGeocoderResult(result: unknown): string {
  if (!isRecord(result)) return ''
  const formatted = toRecord(result.formatted_addresses)
  return toText(formatted.recommend || formatted.rough || result.address)
}

/** The point with its address, or with its coordinates in the address's place. */
async function reverseGeocode(point: Point) {
  const answer = await askChinaMap('/ws/geocoder/v1/', { location: pointText(point), get_poi: '0' })
  const { latitude, longitude } = point
  return { address: getAddressFromGeocoderResult(answer?.result) || formatPoint(point), latitude, longitude }
}

/** The place of a GPS fix as forms store it. Never rejects. */
export const resolvePlace = async (fix: Point) => reverseGeocode(await toLocalDatum(fix))

const requireFix = (options: PositionOptions) =>
  getLocation(options).catch((cause: unknown) => Promise.reject(new Error('获取经纬度失败', { cause })))

/** @public */
export const getAddressFromCoordinates = async () =>
  reverseGeocode(await requireFix({ enableHighAccuracy: true, timeout: 10_000 }))

/** @public */
export async function getGoogleLocation() {
  await requireFix({ enableHighAccuracy: false })
  return getAddressFromCoordinates()
}

/**
 * The most exact of a quick fix and the readings that follow it.
 * @public
 */
export async function getEnhancedLocation(): Promise<LocationFix> {
  let best = await getLocation({ enableHighAccuracy: false, timeout: 5000, maximumAge: 60_000 })
  let readings = 1
  return new Promise((resolve, reject) => {
    const stop = watchLocation(
      (fix) => {
        if (fix.accuracy < best.accuracy) best = fix
        if (++readings < ENOUGH_READINGS && best.accuracy >= GOOD_ACCURACY_METRES) return
        stop()
        resolve(best)
      },
      (error) => {
        stop()
        reject(error)
      },
      { enableHighAccuracy: true, timeout: 10_000, maximumAge: 0 },
    )
  })
}
