import { isBlank, type MaybeId } from '@/domain/values'
import { percentDecode, percentEncode } from '@/platform/percentEncoding'

/**
 * The tag through which ids enter paths, so that none can reach another endpoint:
 * apiPath`/car/order/by/${orderNo}`. A missing id leaves an empty segment, which `request` refuses.
 */
export const apiPath = (texts: TemplateStringsArray, ...segments: MaybeId[]): string =>
  texts.reduce((path, text, index) => path + percentEncode(segments[index - 1]) + text)

/** Encoding cannot disarm an empty, "." or ".." segment: servers and browsers resolve them away. */
export const hasUnsafeSegment = (path: string) => /\/\.{0,2}(\/|$)/.test(path)

function toPairs([name, value]: [string, unknown]): [string, unknown][] {
  if (typeof value !== 'object' || value === null) return [[name, value]]
  return Object.entries(value).map(([key, entry]) => [`${name}[${key}]`, entry])
}

/**
 * Every pair is followed by "&". Empty values are left out; lists and records give a pair an entry.
 * @public
 */
export const tansParams = (params: object): string =>
  Object.entries(params)
    .flatMap(toPairs)
    .filter(([, value]) => !isBlank(value))
    .map(([name, value]) => `${percentEncode(name)}=${percentEncode(value)}&`)
    .join('')

export function toQueryString(params: object): string {
  const pairs = tansParams(params).slice(0, -1)
  return pairs && `?${pairs}`
}

/** Unlike `URLSearchParams`, this keeps a plus sign a plus sign. */
export function splitUrl(url: string): { path: string; params: Record<string, string> } {
  const [path = '', query = ''] = url.split('?')
  const pairs = query.split('&').flatMap((piece) => {
    const [name, value = ''] = piece.split('=').map(percentDecode)
    return name ? [[name, value] as const] : []
  })
  return { path, params: Object.fromEntries(pairs) }
}
