// Settings of the build. The store's regional endpoints are named `<label>.<region>.<domain>`.
const ENDPOINT_LABEL: string = import.meta.env.APP_STORE_ENDPOINT_LABEL || 'cos'
const PUBLIC_DOMAIN: string = import.meta.env.APP_STORE_PUBLIC_DOMAIN || 'myqcloud.com'

const PATH_STYLE = new RegExp(
  `^(https?://)${ENDPOINT_LABEL}\\.([a-z0-9-]+)\\.${PUBLIC_DOMAIN.replaceAll('.', '\\.')}/([^/?#]+)(.*)$`,
  'i',
)

export const withoutQuery = (address: string) => address.replace(/\?.*/s, '')

export const isWebAddress = (value: unknown): value is `http${string}` =>
  typeof value === 'string' && /^https?:\/\//i.test(value)

export const isStoreAddress = (url: string) =>
  [PUBLIC_DOMAIN, `.${ENDPOINT_LABEL}.`].some((sign) => url.toLowerCase().includes(sign))

/** Moves the bucket from the path into the host; any other address comes back unchanged. */
export const toVirtualHosted = (url: string) =>
  url.replace(PATH_STYLE, `$1$3.${ENDPOINT_LABEL}.$2.${PUBLIC_DOMAIN}$4`)

/** Percent-decoded, or as it stands when it holds a stray "%". */
export function decodeLeniently(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** The key under which the store keeps the object at an address. */
export function objectKeyOf(url: string): string {
  const path = isWebAddress(url)
    ? url.replace(/^https?:\/\/[^/?#]*|[?#].*/gi, '')
    : url.replace(/\?.*/, '').replace(/^.*?\.com\//, '')
  return decodeLeniently(path.replace(/^\/+/, ''))
}

/** Whether a list holds this file, whose address the server may sign anew at each read. */
export const includesFile = (urls: string[], url: string) => urls.map(objectKeyOf).includes(objectKeyOf(url))

/** The public address of an object; empty without a host or a key. */
export function buildRemoteUrl(host: string, key: string): string {
  const path = key.split('/').filter(Boolean).map(encodeURIComponent).join('/')
  return host.trim() && path ? `${withScheme(host)}/${path}` : ''
}

export const withScheme = (host: string) => (isWebAddress(host.trim()) ? '' : 'https://') + host.trim()

export const isHeic = (path: string) => /^[^?]*\.hei[cf](\?|$)/i.test(path)

/** The address without the store's image-processing instructions. */
export function stripMogrParam(url: string): string {
  const start = url.indexOf('?')
  if (start < 0) return url
  const pieces = url.slice(start + 1).split('&')
  const query = pieces.filter((piece) => !/^imageMogr2/i.test(piece)).join('&')
  return `${url.slice(0, start)}?${query}`.replace(/[?&]$/, '')
}

export const appendMogrParam = (url: string, instruction: string) =>
  `${url}${url.includes('?') ? '&' : '?'}${instruction}`
