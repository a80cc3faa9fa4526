import { isNative } from '../runtime'
import { browserTransport } from './browser'
import type { HttpRequest, HttpResponse, HttpTransport } from './types'

export { HttpError, parseBody, type HttpRequest, type HttpResponse } from './types'

export const DEFAULT_TIMEOUT_MS = 60_000

let transport: HttpTransport | undefined = isNative ? undefined : browserTransport

/** Resolves with any reply, whatever its status; rejects with an `HttpError` when none came. */
export async function httpRequest(request: HttpRequest): Promise<HttpResponse> {
  const { url, timeout = DEFAULT_TIMEOUT_MS, responseType = 'text' } = request
  const method = (request.method ?? 'GET').toUpperCase()
  const data = method === 'GET' ? undefined : (request.data ?? undefined)
  const headers = { ...request.headers }
  const isTyped = Object.keys(headers).some((name) => name.toLowerCase() === 'content-type')
  if (data !== undefined && !isTyped) headers['Content-Type'] = 'application/json'
  // Once it is loaded there is nothing to await: what a page asks for in its setup leaves before the page is drawn.
  transport ??= (await import('./native')).nativeTransport
  return transport({ url, method, headers, data, timeout, responseType })
}
