/*
 * Lets tests create tenants, expire or end their sessions, and read or change the rows of a
 * collection by its name. It works on the same `Office` as the API, so a change shows in the app's
 * next call.
 */
import { Hono } from 'hono'
import { collections, type Row } from './collection.ts'
import type { Office } from './office.ts'
import { ok, refuse } from './reply.ts'

export const CONTROL_ROOT = '/__control'

/** What tests may do behind the app's back. `npm start` does not serve it. */
export function controlRoutes(office: Office) {
  const tenantOf = (id: string) => office.findTenant(id) ?? refuse(`No tenant ${id}`)
  // Path segments are text, so "2" becomes 2 before it is compared.
  const sessionsOf = (id: string) => [...office.sessions].filter(({ tenantId }) => tenantId === Number(id))

  function tableOf({ tenant, name }: { tenant: string; name: string }) {
    const collection = collections.get(name)
    if (!collection) refuse(`No collection "${name}" among ${[...collections.keys()].join(', ')}`)
    return collection(tenantOf(tenant))
  }

  return new Hono()
    .post('/tenants', (c) => c.json(ok(office.createTenant().id)))
    .post('/tenants/:tenant/expire-tokens', (c) => {
      // Zero lies in the past, so the next guarded call gets 401, yet the session remains and its
      // refresh token still works.
      for (const session of sessionsOf(c.req.param('tenant'))) session.expiresTime = 0
      return c.json(ok())
    })
    .post('/tenants/:tenant/end-sessions', (c) => {
      // Here the session itself goes, so renewal is refused as well.
      for (const session of sessionsOf(c.req.param('tenant'))) office.sessions.delete(session)
      return c.json(ok())
    })
    .get('/tenants/:tenant/rows/:name', (c) => c.json(ok(tableOf(c.req.param()).rows)))
    .post('/tenants/:tenant/rows/:name', async (c) => {
      const table = tableOf(c.req.param())
      // Inserted in the order sent; the reply shows the ids they got.
      return c.json(ok((await c.req.json<Row[]>()).map((row) => table.insert(row))))
    })
    .patch('/tenants/:tenant/rows/:name/:id', async (c) =>
      c.json(ok(tableOf(c.req.param()).update(c.req.param('id'), await c.req.json()))),
    )
    .delete('/tenants/:tenant/rows/:name/:id', (c) => {
      tableOf(c.req.param()).remove(c.req.param('id'))
      return c.json(ok())
    })
}
