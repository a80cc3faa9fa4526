import { expect, type Page, type Request, type Route } from '@playwright/test'
import { API_ROOT } from '../../sandbox/core/api.ts'

export interface SentCall {
  method: string
  /** Without the API root. */
  path: string
  query: Record<string, string>
  /** Empty unless it was JSON. */
  body: Record<string, unknown>
  headers: Record<string, string>
}

/** The server acts on a call whose reply is lost, or arrives with null in every field but the ids. */
export type Fault = 'abort' | 'lose-reply' | 'null-fields' | { status?: number; body?: unknown }

function describe(request: Request): SentCall {
  const url = new URL(request.url())
  const headers = request.headers()
  return {
    method: request.method(),
    path: url.pathname.replace(API_ROOT, ''),
    query: Object.fromEntries(url.searchParams),
    body: (headers['content-type']?.includes('json') && request.postDataJSON()) || {},
    headers,
  }
}

/** A pattern is a path on the wire, in which `*` stands for anything, optionally after a method. */
function matches(pattern: string, { method, path }: SentCall) {
  const source = pattern.replace(/[.+?^${}()|[\]\\]/g, '\\$&').replaceAll('*', '.*')
  return new RegExp(`^${source}$`).test(pattern.includes(' ') ? `${method} ${path}` : path)
}

function nullFields(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(nullFields)
  if (typeof value !== 'object' || !value) return value
  const fields = Object.entries(value).map(([name, field]) => {
    return [name, typeof field === 'object' || name === 'id' ? nullFields(field) : null]
  })
  return Object.fromEntries(fields)
}

async function answerWithNullFields(route: Route) {
  const response = await route.fetch()
  if (!response.headers()['content-type']?.includes('json')) return route.fulfill({ response })
  const reply = await response.json()
  return route.fulfill({ response, json: { ...reply, data: nullFields(reply.data) } })
}

function createSignal() {
  let give = () => {}
  const given = new Promise<void>((resolve) => (give = resolve))
  return { give, given }
}

/** Watches and disturbs what a page sends to the back office. */
export class Wire {
  private readonly sent: SentCall[] = []
  private readonly isOurs: (url: URL) => boolean
  private readonly underWay = new Set<Request>()
  private requestCount = 0

  constructor(
    readonly page: Page,
    origin: string,
  ) {
    this.isOurs = (url) => url.origin === origin
    page.on('request', (request) => {
      if (request.url().startsWith(`${origin}/`)) this.sent.push(describe(request))
      // A preflight shows only when it crosses the lifting of a fault; the call behind it is what counts.
      if (!request.url().startsWith('http') || request.method() === 'OPTIONS') return
      this.underWay.add(request)
      this.requestCount++
    })
    page.on('requestfinished', (request) => this.underWay.delete(request))
    page.on('requestfailed', (request) => this.underWay.delete(request))
    // What a closed document had asked for never ends.
    page.on('domcontentloaded', () => this.underWay.clear())
  }

  /** In the order sent, those that met an injected fault included. */
  calls(pattern = '*') {
    return this.sent.filter((call) => matches(pattern, call))
  }

  /** Waits until such a call has been sent. */
  async lastCall(pattern: string) {
    await expect
      .poll(() => this.calls(pattern), { message: `a call to ${pattern}`, intervals: [20, 50, 100] })
      .not.toHaveLength(0)
    return this.calls(pattern).at(-1) as SentCall
  }

  /** Waits until two frames have passed in which nothing was asked for or under way. */
  async settle() {
    const passFrames = () =>
      this.page.evaluate(() => new Promise((end) => requestAnimationFrame(() => requestAnimationFrame(end))))
    const isQuiet = async () => {
      const [wasIdle, count] = [this.underWay.size === 0, this.requestCount]
      await passFrames()
      return wasIdle && this.requestCount === count
    }
    await expect.poll(isQuiet, { message: 'the page stops asking', intervals: [0] }).toBe(true)
  }

  /** Answers in the server's place. Resolves the function that ends the fault. */
  async fail(pattern: string, fault: Fault, { times = Infinity } = {}) {
    let left = times
    await this.page.route(this.isOurs, (route) => {
      if (left <= 0 || !matches(pattern, describe(route.request()))) return route.fallback()
      left--
      if (fault === 'abort') return route.abort()
      if (fault === 'lose-reply') return route.fetch().then(() => route.abort())
      if (fault === 'null-fields') return answerWithNullFields(route)
      const { status = 200, body = { code: status, msg: '', data: null } } = fault
      const content = typeof body === 'string' ? { body } : { json: body }
      return route.fulfill({ status, headers: { 'access-control-allow-origin': '*' }, ...content })
    })
    return () => void (left = 0)
  }

  /** Lets calls reach the server but keeps their replies back until `release`. */
  async hold(pattern: string, { times = Infinity } = {}) {
    const [arrival, release] = [createSignal(), createSignal()]
    let left = times
    await this.page.route(this.isOurs, async (route) => {
      if (left <= 0 || !matches(pattern, describe(route.request()))) return route.fallback()
      left--
      const response = await route.fetch()
      arrival.give()
      await release.given
      await route.fulfill({ response })
    })
    return {
      arrived: arrival.given,
      release() {
        left = 0
        release.give()
      },
    }
  }
}
