import { Hono } from 'hono'
import { cors } from 'hono/cors'
import * as areas from './areas.ts'
import { createApi } from './core/api.ts'
import { CONTROL_ROOT, controlRoutes } from './core/control.ts'
import { isSlow, pause } from './core/delays.ts'
import { Office } from './core/office.ts'
import { Refusal } from './core/reply.ts'
import { chatControlRoutes } from './im/control.ts'
import { messagingSocket } from './im/socket.ts'

/** A new back office, freshly seeded, that believes it listens at `origin`. */
export function createSandbox(origin: string, { control = false } = {}) {
  const app = new Hono()
  const office = new Office(origin)

  // Before the CORS headers, so that no web page can call it.
  if (control) app.route(CONTROL_ROOT, controlRoutes(office)).route(CONTROL_ROOT, chatControlRoutes(office))
  app.use(cors({ maxAge: 600, exposeHeaders: ['*'] }))
  // What was asked is done at once, and only the reply is late, so that replies overtake each other.
  if (isSlow) {
    app.use(async (_, next) => {
      await next()
      await pause()
    })
  }

  const api = createApi(app, office)
  for (const addRoutes of Object.values(areas)) addRoutes(api)

  app.notFound((c) => c.json({ code: 404, msg: `请求地址不存在: ${c.req.path}`, data: null }, 404))
  app.onError((error, c) => {
    if (error instanceof Refusal) return c.json({ code: error.code, msg: error.message, data: null })
    console.error(`[sandbox] ${c.req.method} ${c.req.path}`, error)
    return c.json({ code: 500, msg: '系统异常', data: null }, 500)
  })
  return Object.assign(app, { upgrade: messagingSocket(office) })
}
