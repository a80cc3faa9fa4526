import { normalizeImageUrl, toJpegUrl } from '@/domain/files/imageUrlUtils'
import {
  appendMogrParam,
  isHeic,
  isStoreAddress,
  isWebAddress,
  stripMogrParam,
} from '@/domain/files/objectStore'
import { isAppRuntime } from '@/platform/runtime'

/**
 * The address to load for a picture. The app asks the store for a JPEG of what it cannot show; the web
 * build asks for a thumbnail. The second try, after a failure, does without that economy.
 */
export function displayAddress(source: string, isSecondTry: boolean): string {
  if (!isWebAddress(source)) return source
  const url = normalizeImageUrl(stripMogrParam(source))
  if (isAppRuntime) return isSecondTry || isHeic(url) ? toJpegUrl(url) : url
  const hasThumbnail = !isSecondTry && isStoreAddress(url) && !url.includes('imageMogr2')
  return hasThumbnail ? appendMogrParam(url, 'imageMogr2/thumbnail/300x300!/format/avif') : url
}
