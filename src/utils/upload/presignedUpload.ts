/*
 * Sends a file straight to the object store with a PUT and then tells the server about it. The
 * signed address, the path and the config id come from presign; putObject sends the bytes and
 * rejects a reply that does not look stored; registerPresigned reports the object and shapes the
 * result. The app runs all three through uploadPresigned, which adds time limits and progress,
 * while the web build calls them one by one.
 */
import { getPresignedUrl } from '@/api/fileApi'
import { toText } from '@/domain/values'
import { readFile } from '@/platform/files'
import { putFile, TransferError } from '@/platform/transfer'
import { isStored, payloadOf, progressFrom, register, withinTime } from './steps'
import type { AppUpload, FileFacts, UploadResult } from './types'

const READ_LIMIT_MS = 8000
const PUT_LIMIT_MS = 25_000

const putFailures = {
  timeout: 'COS direct upload timeout',
  aborted: 'COS direct upload aborted',
  'Network Error': 'COS direct upload failed',
}

export interface PresignedUpload {
  /** Where the PUT goes. */
  uploadUrl: string
  /** Where the object will be. */
  url: string
  path: string
  configId: unknown
}

export async function presign({ fileName, dir }: FileFacts): Promise<PresignedUpload> {
  const { uploadUrl, url, path, configId } = payloadOf(await getPresignedUrl(fileName, dir))
  // An empty value counts as missing too, so nothing is sent unless the object can also be
  // registered afterwards.
  if (!uploadUrl || !url || !path || !configId) throw new Error('Presigned upload info missing')
  return { uploadUrl: toText(uploadUrl), url: toText(url), path: toText(path), configId }
}

export async function putObject(upload: Parameters<typeof putFile>[0]) {
  const reply = await putFile(upload).catch((cause: unknown) => {
    // Only a TransferError is reworded, by its reason; any other error passes through unchanged.
    throw cause instanceof TransferError ? new Error(putFailures[cause.reason], { cause }) : cause
  })
  if (!isStored(reply)) throw new Error(`COS direct upload failed: ${reply.status || 'unknown'}`)
}

export async function registerPresigned(file: FileFacts, presigned: PresignedUpload): Promise<UploadResult> {
  const recordId = await register(file, presigned)
  return { key: presigned.path, url: presigned.url, host: '', response: { recordId, presigned } }
}

/** A PUT of the file's bytes to an address that the server has signed, then the registration. */
export async function uploadPresigned(upload: AppUpload): Promise<UploadResult> {
  const { path, size, contentType, report } = upload
  const presigned = await presign(upload)
  report(8, 0, size)

  const body = await withinTime(READ_LIMIT_MS, 'Read local file timeout', readFile(path))
  report(20, body.size, body.size)

  // A phone's own limit only watches for silence, and it cannot call a transfer off.
  let isSending = true
  const passOn = progressFrom(25, upload)
  const sending = putObject({
    url: presigned.uploadUrl,
    body,
    contentType,
    timeout: PUT_LIMIT_MS,
    // After the limit the PUT may still be running, since withinTime only stops waiting. The flag
    // drops its late progress.
    onProgress: (progress) => isSending && passOn(progress),
  })
  await withinTime(PUT_LIMIT_MS, putFailures.timeout, sending).finally(() => (isSending = false))
  report(100, body.size, body.size)
  // A size of 0 is replaced by the number of bytes read.
  return registerPresigned({ ...upload, size: size || body.size }, presigned)
}
