/*
 * Uploads a file in three steps: it asks the server for a signed policy, posts the file with that
 * policy's fields to the store, and registers the stored object with the server. A failure in any
 * step rejects, which lets the caller turn to another way.
 */
import { getCosPostPolicy } from '@/api/fileApi'
import { buildRemoteUrl, withScheme } from '@/domain/files/objectStore'
import { toText } from '@/domain/values'
import { uploadFile } from '@/platform/transfer'
import { isStored, payloadOf, progressFrom, register } from './steps'
import type { AppUpload, UploadResult } from './types'

/** The store's form fields, in the order it wants them, and the policy's name for each. */
const FORM_FIELDS = {
  key: 'key',
  policy: 'policy',
  'q-sign-algorithm': 'qSignAlgorithm',
  'q-ak': 'qAk',
  'q-key-time': 'qKeyTime',
  'q-sign-time': 'qSignTime',
  'q-signature': 'qSignature',
}

/** A form upload straight to the store under a policy of the server's, then the registration. */
export async function uploadUnderPolicy(upload: AppUpload): Promise<UploadResult> {
  const { dir, fileName, size, contentType, report } = upload
  const policy = payloadOf(await getCosPostPolicy({ dir, fileName, size, contentType }))
  const text = (name: string) => toText(policy[name])
  // An empty field counts as missing, so a policy with `qAk` set to an empty text stops here,
  // before anything is sent. `path` and `url` are not demanded, as both can be derived from the
  // key and the host.
  const missing = ['host', ...Object.values(FORM_FIELDS)].filter((name) => !text(name))
  if (missing.length > 0) throw new Error(`COS post policy info missing: ${missing.join(', ')}`)
  report(5, 0, size)

  const host = withScheme(text('host'))
  const path = text('path') || text('key')
  const url = text('url') || buildRemoteUrl(host, text('key'))
  const fields = {
    ...Object.fromEntries(Object.entries(FORM_FIELDS).map(([field, name]) => [field, text(name)])),
    success_action_status: text('successActionStatus') || '204',
  }

  const reply = await uploadFile({
    url: host,
    file: upload.path,
    fields,
    onProgress: progressFrom(5, upload),
  })
  if (!isStored(reply)) throw new Error(`COS post policy upload failed: ${reply.status || 'unknown'}`)
  // Comes after the store has accepted the file, so that no record points to an object that was
  // not stored; 100 is reported only when this has succeeded too.
  const recordId = await register(upload, { configId: policy.configId, path, url })
  report(100, size, size)
  return { key: path, url, host, response: { recordId, policy, upload: reply } }
}
