import { HttpError, parseBody, type HttpTransport } from './types'

export const browserTransport: HttpTransport = async ({
  url,
  method,
  headers,
  data,
  timeout,
  responseType,
}) => {
  const signal = AbortSignal.timeout(timeout)
  try {
    const body = data === undefined ? undefined : JSON.stringify(data)
    const response = await fetch(url, { method, headers, body, signal })
    return {
      status: response.status,
      headers: Object.fromEntries(response.headers),
      data: responseType === 'text' ? parseBody(await response.text()) : await response.arrayBuffer(),
    }
  } catch (error) {
    throw new HttpError(signal.aborted ? 'timeout' : 'Network Error', error)
  }
}
