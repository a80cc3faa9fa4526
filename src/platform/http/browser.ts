import { HttpError, parseBody, type HttpTransport } from './types'

export const browserTransport: HttpTransport = async ({
  url,
  method,
  headers,
  data,
  timeout,
  responseType,
}) => {
  const controller = new AbortController()
  const timer = setTimeout(() => controller.abort(), timeout)
  try {
    const body = data === undefined ? undefined : JSON.stringify(data)
    const response = await fetch(url, { method, headers, body, signal: controller.signal })
    return {
      status: response.status,
      headers: Object.fromEntries(response.headers),
      data: responseType === 'text' ? parseBody(await response.text()) : await response.arrayBuffer(),
    }
  } catch (error) {
    throw new HttpError(controller.signal.aborted ? 'timeout' : 'Network Error', error)
  } finally {
    clearTimeout(timer)
  }
}
