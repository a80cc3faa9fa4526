import { isNative, platformName } from '../runtime'
import { openExternal } from '../system'

interface MapPlace {
  latitude: number
  longitude: number
  name?: string
  address?: string
  /** The zoom level. */
  scale?: number
}

function mapAddress({ latitude, longitude, name, address, scale = 18 }: MapPlace) {
  const point = `${latitude},${longitude}`
  // Android ends a label at its first closing bracket.
  const label = encodeURIComponent((name || address || point).replace(/[()]/g, ' '))
  if (platformName === 'ios') return `https://maps.apple.com/?ll=${point}&q=${label}&z=${scale}`
  if (isNative) return `geo:${point}?q=${point}(${label})&z=${scale}`
  return `https://www.google.com/maps?q=${point}&z=${scale}`
}

/** Shows a place in the phone's own map app. */
export const openLocation = (place: MapPlace) => openExternal(mapAddress(place))
