import { isHeic } from './objectStore'
import { splitList } from '@/domain/values'

/** A setting of the build: an address that holds any of these lies in the object store. */
const HOST_FRAGMENTS = splitList(
  import.meta.env.APP_STORE_THUMBNAIL_HOSTS ||
    'cos.ap-,.cos.,myqcloud.com,file.myqcloud.com,pic.myqcloud.com',
)

/** @public */
export const isCosUrl = (url: unknown): url is string =>
  typeof url === 'string' && HOST_FRAGMENTS.some((fragment) => url.includes(fragment))

/** @public */
export const getOriginalUrl = <Value>(url: Value) =>
  typeof url === 'string' ? url.replace(/\?.*/s, '') : url

/** A small version, made by the store's image service; any other address comes back unchanged. @public */
export function getThumbnailUrl<Value>(
  url: Value,
  width = 100,
  height = 100,
  mode: 'thumbnail' | 'crop' = 'thumbnail',
): Value | string {
  if (!isCosUrl(url)) return url
  const size = `${width}x${height}`
  const crop = mode === 'crop' ? `!/gravity/center/crop/${size}` : ''
  // Few web views can draw a HEIC picture.
  const format = isHeic(url) ? '/format/jpg' : ''
  return `${getOriginalUrl<string>(url)}?imageMogr2/thumbnail/${size}${crop}${format}`
}

/** @public */
export const getAvatarThumbnail = (url: string, size = 80) => getThumbnailUrl(url, size, size, 'crop')

export const getMessageImageThumbnail = (url: string, width = 200, height = 200) =>
  getThumbnailUrl(url, width, height)
