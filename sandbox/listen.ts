import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import type { Hono } from 'hono'

/** Serves an app on loopback; port 0 takes a free one. */
export async function listen(port: number, createApp: (origin: string) => Hono) {
  const server = createServer().listen(port, '127.0.0.1')
  await once(server, 'listening')
  const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  // Closing an idle connection races with a client that is about to use it again.
  server.keepAliveTimeout = 0
  server.on('request', getRequestListener(createApp(origin).fetch, { overrideGlobalObjects: false }))
  return {
    origin,
    close() {
      server.close()
      server.closeAllConnections()
    },
  }
}
