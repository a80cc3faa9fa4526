import { isBlank, type Id } from '@/domain/values'
import { bus } from '@/platform/bus'
import { onRemovedElsewhere, storage, whenInStep } from '@/platform/storage'

declare module '@/platform/bus' {
  interface AppEvents {
    /** The user has no access token any more: whatever runs in their name must stop. */
    'session:ended': undefined
  }
}

const TOKEN_KEY = 'App-Token'
const REFRESH_TOKEN_KEY = 'App-Refresh-Token'
const EXPIRES_TIME_KEY = 'App-Token-Expires-Time'
const TENANT_KEYS = ['tenant-id', 'tenantId']
const VISITED_TENANT_KEYS = ['visit-tenant-id', 'visitTenantId']

/** On a phone these live in the system's protected store. */
export const secretKeys = [TOKEN_KEY, REFRESH_TOKEN_KEY]

export interface SessionRecord {
  accessToken?: string
  token?: string
  refreshToken?: string
  expiresTime?: number | string
  tenantId?: Id
}

const firstStored = (keys: string[]) => keys.map((key) => storage.getText(key)).find(Boolean) ?? ''

export const getToken = () => storage.getText(TOKEN_KEY)
export const getRefreshToken = () => storage.getText(REFRESH_TOKEN_KEY)
export const getTenantId = () => firstStored(TENANT_KEYS)
/** @public */
export const getTokenExpiresTime = () => storage.get(EXPIRES_TIME_KEY) ?? ''

/** @public */
export const setRefreshToken = (token: string) => storage.set(REFRESH_TOKEN_KEY, token)
/** @public */
export const setTokenExpiresTime = (time: number | string) => storage.set(EXPIRES_TIME_KEY, time)
export const setTenantId = (id: Id) => TENANT_KEYS.forEach((key) => storage.set(key, id))
export const removeTenantId = () => TENANT_KEYS.forEach((key) => storage.remove(key))

/** Stores the access token; of a record also whatever else it carries. */
export function setToken(session: SessionRecord | string) {
  if (typeof session === 'string') return storage.set(TOKEN_KEY, session)
  if (!isBlank(session.refreshToken)) setRefreshToken(session.refreshToken)
  if (!isBlank(session.expiresTime)) setTokenExpiresTime(session.expiresTime)
  if (!isBlank(session.tenantId)) setTenantId(session.tenantId)
  storage.set(TOKEN_KEY, session.accessToken || session.token || '')
}

/** Tells one sign-in from the next. */
let sessionNumber = 0

/**
 * Notes the sign-in of this moment and gives the test of whether it still stands; a renewal does not end it. Work that
 * waits for the server drops the reply once it is over.
 */
export function noteSession() {
  const noted = sessionNumber
  return () => noted === sessionNumber
}

/** Waits for a token that another tab has just stored. */
export const whenTokenInStep = () => whenInStep(TOKEN_KEY)

/** Another tab may have signed out, and the next user in: nothing under way here is theirs. */
export const onSignedOutElsewhere = (listener: () => void) =>
  onRemovedElsewhere(TOKEN_KEY, () => {
    sessionNumber++
    listener()
  })

function endSession(...keys: string[]) {
  sessionNumber++
  keys.forEach(storage.remove)
  bus.emit('session:ended')
}

/** Ends the session but leaves its refresh token and expiry. */
export const removeAccessToken = () => endSession(TOKEN_KEY)

export const removeToken = () => endSession(TOKEN_KEY, REFRESH_TOKEN_KEY, EXPIRES_TIME_KEY)

/** @public */
export function getTenantHeaders(): Record<string, string> {
  const tenant = getTenantId()
  const visited = firstStored(VISITED_TENANT_KEYS)
  return { ...(tenant && { 'tenant-id': tenant }), ...(visited && { 'visit-tenant-id': visited }) }
}

export const getTenantHeadersWithDefault = (defaultTenantId?: Id): Record<string, string> => ({
  ...(!isBlank(defaultTenantId) && { 'tenant-id': String(defaultTenantId) }),
  ...getTenantHeaders(),
})

/** For the uploads and push calls that go past the request function; no `Authorization` without a session. */
export function getSessionHeaders(): Record<string, string> {
  const token = getToken()
  return { ...getTenantHeaders(), ...(token && { Authorization: `Bearer ${token}` }) }
}
