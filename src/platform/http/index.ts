import { chooseSide } from '../runtime'
import { browserTransport } from './browser'
import type { HttpRequest, HttpResponse, HttpTransport } from './types'

export { HttpError, parseBody, type HttpRequest, type HttpResponse } from './types'

export const DEFAULT_TIMEOUT_MS = 60_000

const transport = chooseSide<HttpTransport>({
  browser: () => browserTransport,
  native: async () => (await import('./native')).nativeTransport,
})

/** Resolves with any reply, whatever its status; rejects with an `HttpError` when none came. */
export async function httpRequest(request: HttpRequest): Promise<HttpResponse> {
  const { url, timeout = DEFAULT_TIMEOUT_MS, responseType = 'text' } = request
  const method = (request.method ?? 'GET').toUpperCase()
  const data = method === 'GET' ? undefined : (request.data ?? undefined)
  const headers = { ...request.headers }
  const isTyped = Object.keys(headers).some((name) => name.toLowerCase() === 'content-type')
  if (data !== undefined && !isTyped) headers['Content-Type'] = 'application/json'
  return (await transport())({ url, method, headers, data, timeout, responseType })
}
