import type { Id } from '@/domain/values'
import { apiPath } from '@/utils/request'

/** The server's number for a staff app. */
export const CLIENT_TYPE = 1

interface Server {
  baseUrl: string
  wsHost: string
}

/** A socket host that names the local machine is a leftover of development: the API root's host holds. */
function hostOf({ baseUrl, wsHost }: Server) {
  if (wsHost && !/localhost|127\.0\.0\.1/.test(wsHost)) return wsHost
  return /^https?:\/\/([^/]+)/.exec(baseUrl)?.[1] || wsHost || 'localhost:8080'
}

/** Holds the token: never log it. */
export function socketAddress(server: Server, userId: Id, token: string) {
  const scheme = server.baseUrl.startsWith('https') ? 'wss' : 'ws'
  return `${scheme}://${hostOf(server)}${apiPath`/websocket/im/${userId}/${CLIENT_TYPE}`}?token=${token}`
}
