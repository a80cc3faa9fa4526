import { appConfig } from '@/config'
import type { Id } from '@/domain/values'
import { apiPath } from '@/utils/request'

/** The server's number for a staff app. */
export const CLIENT_TYPE = 1

/** Holds the token: never log it. */
export function socketAddress(userId: Id, token: string) {
  const root = new URL(appConfig.baseUrl)
  const scheme = root.protocol === 'https:' ? 'wss' : 'ws'
  // A socket host that names the local machine is a leftover of development.
  const host = /localhost|127\.0\.0\.1/.test(appConfig.wsHost) ? root.host : appConfig.wsHost
  return `${scheme}://${host}${apiPath`/websocket/im/${userId}/${CLIENT_TYPE}`}?token=${token}`
}
