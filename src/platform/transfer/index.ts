import { baseName, readFile, tempPath } from '../files'
import { DEFAULT_TIMEOUT_MS } from '../http'
import { chooseSide } from '../runtime'
import { browserTransport } from './browser'
import type { DownloadReply, Transfer, Transport, UploadReply } from './types'

export { TransferError, type TransferProgress, type UploadReply } from './types'

// All three resolve with any reply, whatever its status, and reject with a `TransferError` when none came.
const transport = chooseSide<Transport>({
  browser: () => browserTransport,
  native: async () => (await import('./native')).nativeTransport,
})

interface FormUpload extends Transfer {
  /** A local path, or the content itself. */
  file: string | Blob
  /** The form field that holds the file. */
  field?: string
  /** By default the last segment of the path. */
  fileName?: string
  fields?: Record<string, string>
}

/** A multipart POST: the fields in their order, then the file. */
export async function uploadFile(upload: FormUpload): Promise<UploadReply> {
  const { file, field = 'file', fields = {}, timeout = DEFAULT_TIMEOUT_MS } = upload
  const isPath = typeof file === 'string'
  const content = isPath ? await readFile(file) : file
  const fileName = upload.fileName || (isPath ? baseName(file) : 'upload.bin')
  return (await transport()).postForm({ ...upload, timeout }, fields, { field, content, fileName })
}

export async function putFile(upload: Transfer & { body: Blob; contentType: string }): Promise<UploadReply> {
  const { body, contentType, timeout = DEFAULT_TIMEOUT_MS } = upload
  const headers = { ...upload.headers, 'Content-Type': contentType }
  return (await transport()).put({ ...upload, headers, timeout }, body)
}

/** Into a temporary file, which the caller keeps (`saveFile`, `copyFile`) or releases. */
export async function downloadFile(download: Transfer): Promise<DownloadReply> {
  const { url, timeout = DEFAULT_TIMEOUT_MS } = download
  const path = tempPath(baseName(url))
  const status = await (await transport()).download({ ...download, timeout }, path)
  return { status, tempFilePath: status === 200 ? path : '' }
}
