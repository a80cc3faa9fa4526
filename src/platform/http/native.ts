import { CapacitorHttp } from '@capacitor/core'
import { HttpError, parseBody, type HttpTransport } from './types'

const decodeBase64 = (text: string) => Uint8Array.from(atob(text), (char) => char.charCodeAt(0)).buffer

export const nativeTransport: HttpTransport = async ({
  url,
  method,
  headers,
  data,
  timeout,
  responseType,
}) => {
  const response = await CapacitorHttp.request({
    url,
    method,
    headers,
    // The bridge cannot carry reactive proxies or dates.
    data: data === undefined ? undefined : JSON.parse(JSON.stringify(data)),
    responseType,
    connectTimeout: timeout,
    readTimeout: timeout,
    shouldEncodeUrlParams: false,
  }).catch((error: unknown) => {
    throw new HttpError(/timed? ?out/i.test(String(error)) ? 'timeout' : 'Network Error', error)
  })

  // The bridge parses JSON by itself, and hands over the bytes of a successful reply as Base64.
  let body: unknown = response.data
  if (typeof body === 'string') {
    body = responseType === 'arraybuffer' && response.status < 400 ? decodeBase64(body) : parseBody(body)
  }
  const replyHeaders = Object.entries(response.headers).map(([name, value]) => [name.toLowerCase(), value])
  return { status: response.status, headers: Object.fromEntries(replyHeaders), data: body }
}
