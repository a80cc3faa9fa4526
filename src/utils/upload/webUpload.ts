/*
 * Uploads a file from the browser, given as a Blob or as an address to read it from. The content,
 * name and folder are settled first and shared by both ways to the store. With `directUpload` it
 * presigns, PUTs and registers in that order; a failure in any of these leads to the server upload
 * unless the caller forbids it.
 */
import { BINARY_TYPE, normalizeDir, toAddressName } from '@/domain/upload/fileFacts'
import { isRecord } from '@/domain/values'
import { baseName, isLocalFile, readFile } from '@/platform/files'
import { isAppRuntime } from '@/platform/runtime'
import type { TransferProgress } from '@/platform/transfer'
import { noteSession } from '@/utils/auth'
import { presign, putObject, registerPresigned } from './presignedUpload'
import { postToServer } from './serverUpload'
import type { UploadRequest, UploadResult } from './types'

/** @public */
export const isWebRuntime = !isAppRuntime

async function contentOf({ file, filePath = '' }: UploadRequest): Promise<Blob> {
  // The first Blob wins, in the order `file`, `file.raw`, `file.file`; the path is looked at only
  // when none of them is one.
  const given = [file, ...(isRecord(file) ? [file.raw, file.file] : [])].find(
    (value) => value instanceof Blob,
  )
  if (given) return given
  if (isLocalFile(filePath) || /^(blob|data|https?):/i.test(filePath)) return readFile(filePath)
  throw new Error('H5 upload requires a File object')
}

/** The upload of the web build: through the server unless told otherwise, and without time limits. */
export async function uploadWebFile(request: UploadRequest): Promise<UploadResult> {
  if (!isWebRuntime) throw new Error('Current runtime is not H5')
  const body = await contentOf(request)
  const name = request.fileName || (body instanceof File && body.name) || baseName(request.filePath ?? '')
  // A name that toAddressName reduces to nothing gets one made from the clock.
  const fileName = toAddressName(name) || `upload-${Date.now()}.bin`
  const dir = normalizeDir(request.dir)
  const onProgress = ({ percent, loaded, total }: TransferProgress) =>
    request.onProgress?.({ percent, totalBytesSent: loaded, totalBytesExpectedToSend: total })

  if (request.directUpload === true) {
    const contentType = request.contentType || body.type || BINARY_TYPE
    // Noted before the first request, so that register can tell after a long PUT whether the
    // session is still the one that began it.
    const isSameSession = noteSession()
    const file = { isSameSession, fileName, dir, contentType, size: body.size || request.size || 0 }
    try {
      const presigned = await presign(file)
      await putObject({ url: presigned.uploadUrl, body, contentType, timeout: 0, onProgress })
      return await registerPresigned(file, presigned)
    } catch (error) {
      // Only an explicit false ends here. A registration that fails after a finished PUT also
      // falls through, and the content is then sent again.
      if (request.fallbackToServer === false) throw error
      console.warn('[web-cos-direct-upload] direct upload failed, fallback to server upload', error)
    }
  }
  return postToServer(dir, { file: body, fileName, timeout: 0, onProgress })
}
