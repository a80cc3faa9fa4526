/*
 * Lets files reach the object store and registers them as rows. A file either passes through the
 * server in a multipart call, or the client asks for a key and signature, sends the bytes to the
 * store itself and then calls create. `newKey` names the objects on all of these paths, from a
 * folder, eight random characters and the last segment of the file name.
 */
import { randomUUID } from 'node:crypto'
import { SIGNED_IN, type Api, type Call } from '../core/api.ts'
import { defineCollection } from '../core/collection.ts'
import { ok, refuse } from '../core/reply.ts'
import { bucketUrl, findObject, objectUrl, putObject, signatureFor } from './store.ts'

export interface FileRecord {
  id: number
  configId: number
  path: string
  name: string
  url: string
  type: string
  size: number
}

const files = defineCollection<FileRecord>('files')

const CONFIG_ID = 1
const POLICY_SECONDS = 600

/** Two files of one name must not share a key. */
const newKey = (folder: unknown, name: unknown) =>
  `${folder || 'files'}/${randomUUID().slice(0, 8)}-${String(name || refuse('文件名不能为空'))
    .split('/')
    .at(-1)}`

/** Stores and registers the file of a multipart call; resolves its address. */
async function receiveFile({ tenant, request }: Call, field: string, folder?: string) {
  const form = await request.formData()
  const file = form.get(field)
  // A missing field gives null and a text field a string; both are refused here.
  if (!(file instanceof File)) refuse('文件不能为空')
  // A folder fixed by the caller wins over the form's `directory`; with neither, the key falls
  // under 'files'.
  const path = newKey(folder ?? form.get('directory'), file.name)
  // The bytes are stored before the row is inserted, so a failed write registers nothing.
  await putObject(tenant, path, file, 'server')
  const { name, type, size } = file
  return files(tenant).insert({ configId: CONFIG_ID, path, name, url: objectUrl(tenant, path), type, size })
    .url
}

export function fileRoutes(api: Api) {
  api.post('/infra/file/post-policy', SIGNED_IN, ({ tenant, body }) => {
    const key = newKey(body.dir, body.fileName)
    const now = Math.floor(Date.now() / 1000)
    // Start and end in whole seconds, such as "1000;1600".
    const period = `${now};${now + POLICY_SECONDS}`
    // The signature covers this exact key, so the client must send `key` back unchanged.
    return ok({
      host: bucketUrl(tenant),
      key,
      policy: Buffer.from(JSON.stringify({ conditions: [{ key }] })).toString('base64'),
      qSignAlgorithm: 'sha1',
      qAk: 'sandbox',
      qKeyTime: period,
      qSignTime: period,
      qSignature: signatureFor(tenant, key),
      configId: CONFIG_ID,
    })
  })

  api.get('/infra/file/presigned-url', SIGNED_IN, ({ tenant, query }) => {
    const path = newKey(query.directory, query.name)
    const url = objectUrl(tenant, path)
    return ok({
      configId: CONFIG_ID,
      path,
      url,
      uploadUrl: `${url}?q-signature=${signatureFor(tenant, path)}`,
    })
  })

  api.post('/infra/file/create', SIGNED_IN, ({ tenant, body }) => {
    // Registration comes after the upload: the path has to name an object the store already holds.
    // The remaining fields are taken from the call.
    const { key: path } = findObject(tenant, body.path) ?? refuse('文件不存在')
    const [name, url, type] = [String(body.name), String(body.url), String(body.type)]
    return ok(
      files(tenant).insert({
        configId: Number(body.configId),
        path,
        name,
        url,
        type,
        size: Number(body.size),
      }).id,
    )
  })

  api.post('/infra/file/upload', SIGNED_IN, async (call) => ok(await receiveFile(call, 'file')))

  api.post('/system/user/profile/avatar', SIGNED_IN, async (call) => {
    // The user is changed once the upload has succeeded; a refusal keeps the old avatar.
    call.user.avatar = await receiveFile(call, 'picturefile', 'images/avatar')
    return ok(call.user.avatar)
  })
}
