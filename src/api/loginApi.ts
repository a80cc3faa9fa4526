import type { Registration } from '@/domain/user/credentials'
import { toPermissionInfo, type PermissionInfo } from '@/domain/user/permissionInfo'
import { isBlank, isRecord, type Id } from '@/domain/values'
import { removeTenantId, setTenantId, type SessionRecord } from '@/utils/auth'
import { http, NETWORK_ERROR } from '@/utils/request'

/** Tells the server that the sign-in comes from the staff app. */
const LOGIN_TERMINAL = 31

/** No call was refused, so the request function has shown nothing for this rejection. */
export const TENANT_NOT_FOUND = Object.freeze({ msg: '未找到账号对应的租户' })

export interface LoginResult extends SessionRecord {
  token: string
  accessToken: string
  refreshToken: string
  userId: Id
  tenantId: Id
}

const postWithoutSession = (url: string, data: object) =>
  http.post(url, data, {
    headers: { isToken: false },
    bareKeys: ['tenantId', 'accessToken', 'token'],
  })

/** The auth endpoints answer with or without the envelope's `data`. */
function contentOf<Content extends object>(reply: unknown): Partial<Content> {
  const content = isRecord(reply) && 'data' in reply ? reply.data : reply
  return isRecord(content) ? (content as Partial<Content>) : {}
}

export const resolveLoginTenant = async (username: string, password: string) =>
  contentOf<{ tenantId: Id }>(await postWithoutSession('/system/auth/resolve-tenant', { username, password }))

/** Finds the account's tenant, stores it and signs in there. Storing the tokens is left to the caller. */
export async function login(username: string, password: string): Promise<LoginResult> {
  removeTenantId()
  const { tenantId } = await resolveLoginTenant(username, password)
  if (isBlank(tenantId)) throw TENANT_NOT_FOUND
  setTenantId(tenantId)

  const reply = await postWithoutSession('/system/auth/login', {
    username,
    password,
    loginTerminal: LOGIN_TERMINAL,
  })
  const content = contentOf<LoginResult>(reply)
  const token = content.accessToken || content.token || ''
  return {
    ...reply,
    ...content,
    token,
    accessToken: token,
    refreshToken: content.refreshToken || '',
    userId: content.userId || '',
    tenantId,
  }
}

/** A reply that names no user answers nothing: taken at its word, it would end all of the user's rights. */
export async function getInfo(): Promise<PermissionInfo> {
  const reply = await http.get('/system/auth/get-permission-info', { bareKeys: ['user'] })
  const info = contentOf<PermissionInfo>(reply)
  if (!isRecord(info.user)) throw NETWORK_ERROR
  return toPermissionInfo(info)
}

export const logout = () => http.post('/system/auth/logout', undefined, { skipSessionDialog: true })

export const register = (form: Registration) => postWithoutSession('/system/auth/register', form)

export const registerPushDevice = (device: object) => http.post('/app/push/bind-device', device)

/** The system has no picture captcha. */
export const getCodeImg = async () => ({ captchaEnabled: false, img: '', uuid: '' })

export const heartbeat = () => http.get<boolean>('/system/auth/heartbeat')
