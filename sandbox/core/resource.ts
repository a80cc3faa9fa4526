import type { Access, Api, Call } from './api.ts'
import type { Collection, NewRow, Row } from './collection.ts'
import { filterRows, type Filters } from './filters.ts'
import { ok, page } from './reply.ts'
import { timeText } from './time.ts'

type Verb = 'query' | 'create' | 'update' | 'delete'

export interface Resource<Item extends Row> {
  /** Gets `/page`, `/get`, `/create`, `/update` and `/delete`. */
  path: string
  collection: Collection<Item>
  /** "car:manager" asks for "car:manager:query", "car:manager:create" and so on. */
  permission: string
  /** The verbs whose access is not the regular one. */
  access?: Partial<Record<Verb, Access>>
  filters?: Filters<Item>
  /** Runs before a write and may refuse it; the fields it returns are stored over those sent. */
  beforeSave?(call: Call, stored?: Item): Partial<Item> | undefined
  afterCreate?(row: Item, call: Call): void
  afterUpdate?(row: Item, before: Item, call: Call): void
}

/** Serves a plain resource, newest rows first. */
export function serveResource<Item extends Row>(api: Api, resource: Resource<Item>) {
  const { path, collection, filters = {} } = resource
  const access = (verb: Verb) => resource.access?.[verb] ?? `${resource.permission}:${verb}`

  api.get(`${path}/page`, access('query'), (call) =>
    page(filterRows(collection(call.tenant).rows, filters, call).reverse(), call.query),
  )

  api.get(`${path}/get`, access('query'), ({ tenant, query }) =>
    ok(collection(tenant).find(query.id) ?? null),
  )

  api.post(`${path}/create`, access('create'), (call) => {
    const now = timeText()
    const fields: object = { ...call.body, createTime: now, updateTime: now, ...resource.beforeSave?.(call) }
    const row = collection(call.tenant).insert({ ...(fields as NewRow<Item>), id: undefined })
    resource.afterCreate?.(row, call)
    return ok(row.id)
  })

  api.put(`${path}/update`, access('update'), (call) => {
    const table = collection(call.tenant)
    const stored = table.require(call.body.id)
    const before = { ...stored }
    table.update(stored.id, { ...call.body, updateTime: timeText(), ...resource.beforeSave?.(call, stored) })
    resource.afterUpdate?.(stored, before, call)
    return ok()
  })

  api.delete(`${path}/delete`, access('delete'), ({ tenant, query }) => {
    collection(tenant).remove(query.id)
    return ok()
  })
}
