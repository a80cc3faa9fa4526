import type { Id } from '@/domain/values'
import { apiPath } from '@/utils/request'

/** The server's number for a staff app. */
export const CLIENT_TYPE = 1

interface Server {
  baseUrl: string
  wsHost: string
}

/** Holds the token: never log it. */
export function socketAddress({ baseUrl, wsHost }: Server, userId: Id, token: string) {
  const root = new URL(baseUrl)
  const scheme = root.protocol === 'https:' ? 'wss' : 'ws'
  // A socket host that names the local machine is a leftover of development.
  const host = /localhost|127\.0\.0\.1/.test(wsHost) ? root.host : wsHost
  return `${scheme}://${host}${apiPath`/websocket/im/${userId}/${CLIENT_TYPE}`}?token=${token}`
}
