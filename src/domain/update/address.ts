function parse(address: string) {
  try {
    return new URL(address)
  } catch {
    // No address at all is as unusable as a forbidden one.
    return undefined
  }
}

function toAbsolute(given: string, apiRoot: string): string {
  const address = given.trim()
  if (!address || /^[a-z][a-z\d+.-]*:/i.test(address)) return address
  if (address.startsWith('//')) return `https:${address}`
  if (address.startsWith('/admin-api/')) return (parse(apiRoot)?.origin ?? '') + address
  return apiRoot.replace(/\/+$/, '') + (address.startsWith('/') ? '' : '/') + address
}

/** What is downloaded gets run, so it must come over TLS or from our own server. Empty when it would not. */
export function downloadAddress(given: string, apiRoot: string): string {
  const url = parse(toAbsolute(given, apiRoot))
  const isOurs = url?.protocol === 'http:' && url.origin === parse(apiRoot)?.origin
  return url && (url.protocol === 'https:' || isOurs) ? url.href : ''
}

/** Empty unless it is a secure web page or a link into the App Store. */
export function storeAddress(given: string, apiRoot: string): string {
  const url = parse(toAbsolute(given, apiRoot))
  return url && ['https:', 'itms-apps:'].includes(url.protocol) ? url.href : ''
}
