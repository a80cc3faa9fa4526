import { decodeLeniently, isWebAddress } from '@/domain/files/objectStore'

/** These change from one signed address of a picture to the next. */
const VOLATILE_PARAMS = new Set([
  ...['sign', 'signature', 'token', 'authorization', 'auth', 'expire', 'expires', 'timestamp', 'ts', 't'],
  ...['session', 'temp_url_sig', 'temp_url_expires'],
  ...['x-cos-security-token', 'x-amz-security-token', 'x-amz-signature'],
])

const isVolatile = (piece: string) =>
  piece.includes('=') && VOLATILE_PARAMS.has(decodeLeniently(piece.replace(/=.*/s, '')).toLowerCase())

export function buildImageCacheKey(url: string): string {
  if (!isWebAddress(url)) return url
  const [, base = '', query = '', fragment = ''] = /^([^?#]*)\??([^#]*)(.*)$/s.exec(url) ?? []
  const pieces = query.split('&').map((piece) => piece.trim())
  const lasting = pieces.filter((piece) => piece && !isVolatile(piece)).sort()
  return base + (lasting.length > 0 ? `?${lasting.join('&')}` : '') + fragment
}
