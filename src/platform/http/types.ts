export interface HttpRequest {
  url: string
  method?: string
  headers?: Record<string, string>
  /** Sent as JSON. */
  data?: unknown
  timeout?: number
  /** "text" (the default) gives the parsed JSON where the body is JSON, else its text. */
  responseType?: 'text' | 'arraybuffer'
}

export interface HttpResponse {
  status: number
  /** Names are in lower case. */
  headers: Record<string, string>
  data: unknown
}

export type HttpTransport = (request: Required<HttpRequest>) => Promise<HttpResponse>

/** No reply came. */
export class HttpError extends Error {
  constructor(reason: 'timeout' | 'Network Error', cause?: unknown) {
    super(reason, { cause })
  }
}

export function parseBody(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    // Gateways answer with HTML pages or plain text; the caller judges those.
    return text
  }
}
