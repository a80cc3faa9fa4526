/*
 * Accepts WebSocket connections for the chat and ties each to a `Device`. A request is checked
 * against its session, tenant and user before the handshake; then the device is registered,
 * greeted and sent what it missed. From there incoming frames go to `handleFrame`, and closing the
 * socket unregisters the device and ends its location shares.
 */
import { WebSocketServer, type WebSocket } from 'ws'
import type { Tenant } from '../core/collection.ts'
import { delayInTurn } from '../core/delays.ts'
import type { Office, Session } from '../core/office.ts'
import { holds } from '../core/roles.ts'
import { staff } from '../core/staff.ts'
import type { Upgrade } from '../listen.ts'
import { CHAT } from './access.ts'
import { replayMissed } from './delivery.ts'
import { devices, type Device } from './devices.ts'
import { handleFrame } from './frames.ts'
import { endSharesOf } from './shareRooms.ts'

/** Tenants whose sockets are refused for now, which tests use. */
export const outages = new WeakSet<Tenant>()

/** The address names a user; its token must be a live one of that user, who must be allowed to chat. */
function admit(office: Office, address = '') {
  // The request carries just a path and query, so `URL` needs a base to parse it.
  const { pathname, searchParams } = new URL(address, office.origin)
  const session = office.findSession('accessToken', searchParams.get('token') ?? undefined)
  const tenant = office.findTenant(session?.tenantId)
  if (!session || !tenant || session.expiresTime <= Date.now() || outages.has(tenant)) return undefined
  const user = staff(tenant).find(session.userId)
  // The id in the path has to be that of the token's own user: user 12 gets in only through
  // `/websocket/im/12/1`.
  const isAllowed = user && pathname === `/websocket/im/${user.id}/1` && holds(user, CHAT)
  return isAllowed ? { session, tenant } : undefined
}

function attach(
  office: Office,
  socket: WebSocket,
  { session, tenant }: { session: Session; tenant: Tenant },
) {
  /** A socket stays open when its token expires, but closes at its first use after a logout. */
  function whileSignedIn(act: () => void) {
    if (office.sessions.has(session)) act()
    else socket.close()
  }
  const inTurn = delayInTurn()
  const device: Device = {
    tenant,
    userId: session.userId,
    send: (frame) => device.sendRaw(JSON.stringify(frame)),
    // The sign-in check sits inside the queued call, so a logout while a frame waits still stops
    // it.
    sendRaw: (data) => inTurn(() => whileSignedIn(() => socket.send(data))),
    drop() {
      // Unregistered at once; the 'close' event that follows deletes again, harmlessly, and ends
      // the shares.
      devices.delete(device)
      socket.terminate()
    },
  }
  devices.add(device)
  socket.on('close', () => {
    devices.delete(device)
    endSharesOf(device)
  })
  // Node throws on an 'error' event that has no listener.
  socket.on('error', device.drop)
  socket.on('message', (data: Buffer) => whileSignedIn(() => handleFrame(device, data.toString())))
  device.send({ type: 'connect' })
  replayMissed(device)
}

export function messagingSocket(office: Office): Upgrade {
  // Opens no port of its own; the returned function is given the upgrade requests.
  const server = new WebSocketServer({ noServer: true })
  return (request, connection, head) => {
    const admitted = admit(office, request.url)
    if (admitted)
      server.handleUpgrade(request, connection, head, (socket) => attach(office, socket, admitted))
    else connection.end('HTTP/1.1 401 Unauthorized\r\n\r\n')
  }
}
