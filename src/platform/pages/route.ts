import { percentDecode, percentEncode } from '../percentEncoding'

/** A page's parameters, decoded; of a repeated name the first value counts. */
export type Query = Record<string, string | undefined>

type QueryInput = Record<string, string | number | boolean | null | undefined>

/** The address of a page. Missing values are left out and the rest are encoded, so callers never do. */
export function buildRoute<Path extends string>(
  path: Path,
  query: QueryInput = {},
): Path | `${Path}?${string}` {
  const pairs = Object.entries(query).flatMap(([name, value]) =>
    value == null ? [] : `${percentEncode(name)}=${percentEncode(value)}`,
  )
  return pairs.length ? `${path}?${pairs.join('&')}` : path
}

function splitAtFirst(text: string, separator: string): [string, string] {
  const at = text.indexOf(separator)
  return at < 0 ? [text, ''] : [text.slice(0, at), text.slice(at + 1)]
}

export function parseRoute(url: string): { path: string; query: Query } {
  const [path, search] = splitAtFirst(url, '?')
  const values = new Map<string, string>()
  for (const pair of search.split('&')) {
    const [name = '', value = ''] = splitAtFirst(pair, '=').map(percentDecode)
    if (name && !values.has(name)) values.set(name, value)
  }
  return { path: !path || path.startsWith('/') ? path : `/${path}`, query: Object.fromEntries(values) }
}
