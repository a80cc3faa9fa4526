import { once } from 'node:events'
import { createServer, type IncomingMessage } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Duplex } from 'node:stream'
import { getRequestListener } from '@hono/node-server'
import type { Hono } from 'hono'

/** Takes over a connection that asks to become a socket. */
export type Upgrade = (request: IncomingMessage, connection: Duplex, head: Buffer) => void

/** Serves an app on loopback; port 0 takes a free one. */
export async function listen(port: number, createApp: (origin: string) => Hono & { upgrade?: Upgrade }) {
  const server = createServer().listen(port, '127.0.0.1')
  await once(server, 'listening')
  const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  // Closing an idle connection races with a client that is about to use it again.
  server.keepAliveTimeout = 0
  const { fetch, upgrade } = createApp(origin)
  const answer = getRequestListener(fetch, { overrideGlobalObjects: false })
  server.on('request', (request, response) => void answer(request, response))

  // The server no longer counts these among its connections.
  const upgraded = new Set<Duplex>()
  server.on('upgrade', (request, connection, head) => {
    if (!upgrade) return connection.destroy()
    upgraded.add(connection)
    connection.on('close', () => upgraded.delete(connection)).on('error', () => connection.destroy())
    upgrade(request, connection, head)
  })
  return {
    origin,
    close() {
      server.close()
      server.closeAllConnections()
      for (const connection of upgraded) connection.destroy()
    },
  }
}
