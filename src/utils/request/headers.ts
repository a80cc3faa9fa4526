import { getTopPage } from '@/platform/pages'
import { percentEncode } from '@/platform/percentEncoding'
import { getSessionHeaders, getTenantId, getToken } from '@/utils/auth'
import { toQueryString } from './query'
import type { CallOptions } from './types'

const DEFAULT_TIME_ZONE = 'Asia/Tokyo'

export const wantsSession = ({ headers }: CallOptions) => headers?.isToken !== false

/** Header values may only hold Latin-1. */
const headerValue = (text = '') => (/[\u0100-\uffff]/.test(text) ? percentEncode(text) : text)

/** The server's log needs to know the record, and a server takes no more than some 8 kB of headers. */
const LONGEST_ROUTE = /^.{0,1000}(?=[?&]|$)/

/** The link to a form's web page carries the access token, and a chat's address the list of its members. */
const isForPageOnly = ([name, value = '']: [string, string?]) => name === 'token' || /^[[{]/.test(value)

function currentRoute(): string {
  const page = getTopPage()
  if (!page) return ''
  const query = Object.entries(page.query).filter((pair) => !isForPageOnly(pair))
  const route = page.path.slice(1) + toQueryString(Object.fromEntries(query))
  return LONGEST_ROUTE.exec(route)?.[0] ?? ''
}

function timeZone(): string {
  // The first formatter that a page makes takes tens of milliseconds, which the first call would wait for.
  if (typeof Temporal !== 'undefined') return Temporal.Now.timeZoneId()
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone || DEFAULT_TIME_ZONE
  } catch {
    // Some web views lack time-zone data.
    return DEFAULT_TIME_ZONE
  }
}

/** Built anew for every attempt, so that a retry carries the renewed token. */
export function buildHeaders(call: CallOptions): Record<string, string> {
  const own = Object.entries({
    'X-Oper-Client': 'app',
    'X-Oper-Route': headerValue(currentRoute()),
    'X-Oper-Page': headerValue(call.trace?.page),
    'X-Oper-Action': headerValue(call.trace?.action),
    'tenant-id': getTenantId(),
    ...(wantsSession(call) && getToken() && { ...getSessionHeaders(), 'X-Timezone': timeZone() }),
  }).filter(([, value]) => value)
  const isReplaced = (name: string) => own.some(([ownName]) => ownName.toLowerCase() === name.toLowerCase())
  const extra = Object.entries(call.header ?? {}).filter(([name]) => !isReplaced(name))
  return Object.fromEntries([...extra, ...own])
}
