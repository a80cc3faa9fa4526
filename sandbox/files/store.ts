/*
 * Keeps uploaded objects per tenant in memory and serves them over HTTP. `putObject` is the one
 * way in, used by the form post, the signed put and the server's own uploads. Rows describe the
 * objects while `contents` holds their bytes, keyed by the row object itself, so a row must be
 * updated in place and not replaced by a copy.
 */
import { createHmac, randomBytes } from 'node:crypto'
import type { Api } from '../core/api.ts'
import { defineCollection, type Tenant } from '../core/collection.ts'
import { drawSample } from './drawings.ts'

export const STORE_ROOT = '/store'

export interface StoredObject {
  id: number
  key: string
  type: string
  size: number
  /** How it arrived. */
  via: 'policy' | 'presigned' | 'server'
}

const objects = defineCollection<StoredObject>('objects')

/** Kept beside the rows, which tests read as JSON. */
const contents = new WeakMap<StoredObject, ArrayBuffer>()
/**
 * Drawn anew when the module loads, so signatures do not outlive the process.
 */
const secret = randomBytes(16)

/** What lets its holder write one key of one bucket. */
export const signatureFor = (tenant: Tenant, key: string) =>
  createHmac('sha1', secret).update(`${tenant.id}/${key}`).digest('hex')

/** Each tenant has a bucket of its own. */
export const bucketUrl = (tenant: Tenant) => `${tenant.origin}${STORE_ROOT}/${tenant.id}`

/**
 * Segments are encoded one by one to keep the slashes: 'a b/c#.png' becomes 'a%20b/c%23.png'.
 */
export const objectUrl = (tenant: Tenant, key: string) =>
  `${bucketUrl(tenant)}/${key.split('/').map(encodeURIComponent).join('/')}`

export const findObject = (tenant: Tenant, key: unknown) =>
  objects(tenant).rows.find((row) => row.key === key)

export async function putObject(tenant: Tenant, key: string, content: Blob, via: StoredObject['via']) {
  const fields = { key, type: content.type || 'application/octet-stream', size: content.size, via }
  // Read first, so a failed read leaves no row. Nothing is awaited between lookup and insert,
  // hence two writes of one key cannot both add a row.
  const bytes = await content.arrayBuffer()
  // An existing key keeps its row and `id` and gets new fields and bytes. This relies on `insert`
  // returning the stored row itself.
  contents.set(Object.assign(findObject(tenant, key) ?? objects(tenant).insert(fields), fields), bytes)
}

/** The object store. It knows no sessions, only signatures. */
export function storeRoutes({ app, office }: Api) {
  // The `.+` pattern lets a key contain slashes.
  const objectPath = `${STORE_ROOT}/:bucket/:key{.+}`

  // Registered before the object route, which would otherwise take "samples" for a bucket.
  app.get(`${STORE_ROOT}/samples/:name`, (c) => {
    const drawing = drawSample(c.req.param('name'))
    return drawing ? c.body(drawing, 200, { 'Content-Type': 'image/svg+xml' }) : c.text('NoSuchKey', 404)
  })

  app.get(objectPath, (c) => {
    const tenant = office.findTenant(c.req.param('bucket'))
    const object = tenant && findObject(tenant, c.req.param('key'))
    const bytes = object && contents.get(object)
    return bytes ? c.body(bytes, 200, { 'Content-Type': object.type }) : c.text('NoSuchKey', 404)
  })

  app.post(`${STORE_ROOT}/:bucket`, async (c) => {
    const tenant = office.findTenant(c.req.param('bucket'))
    const form = await c.req.formData()
    const [key, file] = [String(form.get('key')), form.get('file')]
    if (!tenant || form.get('q-signature') !== signatureFor(tenant, key)) return c.text('AccessDenied', 403)
    // The file has to be the last field of the form, after those that describe it.
    if (!(file instanceof Blob) || [...form.keys()].at(-1) !== 'file') return c.text('InvalidArgument', 400)
    await putObject(tenant, key, file, 'policy')
    // Without a usable status in the form, `Number` gives 0 or NaN and the reply is 204.
    return new Response(null, { status: Number(form.get('success_action_status')) || 204 })
  })

  app.put(objectPath, async (c) => {
    const tenant = office.findTenant(c.req.param('bucket'))
    const key = c.req.param('key')
    if (!tenant || c.req.query('q-signature') !== signatureFor(tenant, key))
      return c.text('AccessDenied', 403)
    await putObject(tenant, key, await c.req.blob(), 'presigned')
    return c.body(null, 200)
  })
}
