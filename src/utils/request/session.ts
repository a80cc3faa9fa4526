import { appConfig } from '@/config'
import { LOGIN_PAGE } from '@/domain/permission/pages'
import { isRecord, toRecord } from '@/domain/values'
import { showModal } from '@/platform/feedback'
import { HttpError, httpRequest } from '@/platform/http'
import { getTopPage, reLaunch } from '@/platform/pages'
import { getRefreshToken, getTenantId, getToken, noteSession, setToken, whenTokenInStep } from '@/utils/auth'
import { bodyCode, isEnvelope, isSuccessCode } from './envelope'
import { errorText, isUnanswered, isWebPage, NETWORK_ERROR, toApiError } from './errors'
import { toQueryString } from './query'
import type { PreparedCall } from './types'

const RENEWAL_PATH = '/system/auth/refresh-token'
/** How long another tab may keep this one waiting: a sleeping one never gives its turn back. */
const LONGEST_TURN_MS = 10_000
const signInPaths = ['/system/auth/login', '/system/auth/resolve-tenant']

interface SessionHandlers {
  onTokenRenewed(token: string): void
  logOut(): Promise<void>
}

/** Only a refusal ends the session: without an answer the refresh token may still be good. */
type Renewal = 'done' | 'refused' | 'unanswered'

let handlers: SessionHandlers | undefined
let pendingRenewal: { isSameSession: () => boolean; result: Promise<Renewal> } | undefined
let sessionDialogOpen = false

/** The store stands above the request function, so it hands in its part at start-up. */
export function setSessionHandlers(given: SessionHandlers) {
  handlers = given
}

/** A 401 here refuses the password; no session has expired. */
export const isSignIn = (call: PreparedCall) => signInPaths.some((path) => call.path.includes(path))

/** Needs no renewal to succeed: the server no longer knows the session that was to end. */
export const isSignOut = ({ path }: PreparedCall) => path === '/system/auth/logout'

/** A gateway's or a hotspot's answer refuses nothing, and neither does a server that has itself failed or is busy. */
function refusesRenewal(status: number, code: number, body: unknown) {
  if (status === 401 && !isWebPage(body)) return true
  if (!isEnvelope(body)) return (status === 400 || status === 403) && isRecord(body)
  const error = toApiError(code, body)
  return !isUnanswered(error) && code !== 429 && error.msg !== NETWORK_ERROR.msg
}

/** Goes past the request function, and takes a token from the body whatever the HTTP status. */
async function fetchRenewedSession() {
  const tenant = getTenantId()
  const { status, data: body } = await httpRequest({
    url: appConfig.baseUrl + RENEWAL_PATH + toQueryString({ refreshToken: getRefreshToken() }),
    method: 'POST',
    headers: tenant ? { 'tenant-id': tenant } : {},
  })
  const code = bodyCode(body)
  const data = toRecord(toRecord(body).data)
  const { accessToken } = data
  if (isSuccessCode(code) && accessToken && typeof accessToken === 'string') return { ...data, accessToken }
  if (!refusesRenewal(status, code, body)) throw new HttpError('Network Error')
  throw new Error(`no access token in a reply with code ${code}`)
}

function announceToken(token: string) {
  try {
    handlers?.onTokenRenewed(token)
  } catch (error) {
    console.warn('[request] update store token failed', error)
  }
}

/** Tabs that renew the session at the same time end each other's token. Over plain HTTP there are no locks. */
function inTurn(work: () => Promise<Renewal>): Promise<Renewal> {
  if (!window.isSecureContext) return work()
  const signal = AbortSignal.timeout(LONGEST_TURN_MS)
  return navigator.locks.request(RENEWAL_PATH, { signal }, work).catch(work)
}

async function renew(isSameSession: () => boolean, refused: string): Promise<Renewal> {
  try {
    await whenTokenInStep()
    if (getToken() !== refused) return 'done'
    const renewed = await fetchRenewedSession()
    if (!isSameSession()) return 'refused'
    setToken(renewed)
    announceToken(renewed.accessToken)
    return 'done'
  } catch (error) {
    // The message only: the cause of a transport failure may quote the address, which holds the token.
    console.warn('[request] refresh token failed', errorText(error))
    return error instanceof HttpError ? 'unanswered' : 'refused'
  } finally {
    if (pendingRenewal?.isSameSession === isSameSession) pendingRenewal = undefined
  }
}

/** Calls that meet 401 together share one renewal. */
function renewSession(): Promise<Renewal> {
  if (pendingRenewal?.isSameSession()) return pendingRenewal.result
  const isSameSession = noteSession()
  const refused = getToken()
  const result = inTurn(() => renew(isSameSession, refused))
  pendingRenewal = { isSameSession, result }
  return result
}

export const hasLapsed = (status: number, body: unknown) => status === 401 || bodyCode(body) === 401

/**
 * Makes a call and, when its token had lapsed, makes it again with a renewed one. Gives nothing when the renewal got
 * no answer: the session may still be good.
 */
export async function withRenewal<Reply>(
  call: () => Promise<Reply>,
  isRefused: (reply: Reply) => boolean,
): Promise<Reply | undefined> {
  const isSameSession = noteSession()
  for (let renewalsLeft = 2; ; renewalsLeft--) {
    const token = getToken()
    const reply = await call()
    // A call that carried no token belongs to no session that could be renewed.
    const mayRenew = renewalsLeft > 0 && token && getRefreshToken() && isSameSession()
    if (!mayRenew || !isRefused(reply)) return reply

    // A renewal ends the token before it, so one more would fail the calls that already carry the new one.
    const renewal = getToken() === token ? await renewSession() : 'done'
    if (renewal === 'unanswered') return undefined
    if (!isSameSession() || getToken() === token) return reply
  }
}

/** One question at a time, and none while the logout that it led to is under way. */
export async function offerSignIn() {
  if (sessionDialogOpen || getTopPage()?.path === LOGIN_PAGE) return
  sessionDialogOpen = true
  try {
    const question = '登录状态已过期，您可以继续留在该页面，或者重新登录'
    const confirmed = await showModal({
      title: '提示',
      content: question,
      cancelText: '取消',
      confirmText: '确定',
    })
    if (!confirmed) return
    await handlers?.logOut()
    await reLaunch(LOGIN_PAGE)
  } catch {
    // The failed logout call has shown its toast; the user stays on the page with the session stored.
  } finally {
    sessionDialogOpen = false
  }
}
