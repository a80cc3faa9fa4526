/*
 * Uploads local files from the app, falling back from one way to the next when one fails.
 * `uploadAppFile` first has `describe` gather the path, name, size, type and session into one
 * `AppUpload`, which all three ways share. Each failure reports a small progress value and a
 * warning before the next way starts, but a change of session ends the attempt. `uploadAppFiles`
 * runs the same steps for a list.
 */
import { contentTypeOf, normalizeDir, toAddressName } from '@/domain/upload/fileFacts'
import { toNumber } from '@/domain/values'
import { baseName, getFileInfo, toDevicePath } from '@/platform/files'
import { isAppRuntime } from '@/platform/runtime'
import { noteSession } from '@/utils/auth'
import { createLocalId } from '@/utils/common'
import { isRefusal } from '@/utils/request'
import { uploadUnderPolicy } from './policyUpload'
import { uploadPresigned } from './presignedUpload'
import { uploadThroughServer } from './serverUpload'
import type { AppUpload, UploadProgressEvent, UploadRequest, UploadResult } from './types'

/** The forms under which a phone may know a file. */
async function candidatePaths(path: string): Promise<string[]> {
  const bare = path.replace(/^file:\/\//i, '')
  const forms = [path, bare === path ? `file://${path}` : bare]
  if (/^_(doc|www)\//i.test(path)) forms.push(`file:///${path}`)
  forms.push(await toDevicePath(path).catch(() => path))
  return [...new Set(forms)]
}

async function locate(path: string) {
  for (const form of await candidatePaths(path)) {
    const info = await getFileInfo(form)
    if (info) return { path: form, size: info.size }
  }
  // A file that is not found is no error here: the upload goes on with the given path and size 0.
  return { path, size: 0 }
}

async function describe(given: string, request: UploadRequest): Promise<AppUpload> {
  // Taken before the first `await`, so that a sign-in while the file is being located already
  // counts as a change of session.
  const isSameSession = noteSession()
  const { path, size } = await locate(given)
  const fileName = toAddressName(request.fileName || baseName(path)) || `upload-${createLocalId('file')}.jpg`
  const givenSize = toNumber(request.size)
  // A given size wins if it is above zero and is rounded, so 12.6 becomes 13; otherwise the size
  // found on the device is used.
  return {
    path,
    fileName,
    isSameSession,
    dir: normalizeDir(request.dir),
    size: givenSize > 0 ? Math.round(givenSize) : size,
    contentType: request.contentType || contentTypeOf(fileName),
    report: (percent, totalBytesSent = 0, totalBytesExpectedToSend = 0) =>
      request.onProgress?.({ percent, totalBytesSent, totalBytesExpectedToSend }),
  }
}

/** Puts a local file into the object store by the first of three ways that works, trying each once. */
export async function uploadAppFile(request: UploadRequest): Promise<UploadResult> {
  if (!isAppRuntime) throw new Error('Current runtime is not App')
  const path = request.filePath?.trim()
  if (!path) throw new Error('Local file path is empty')
  const upload = await describe(path, request)

  try {
    return await uploadUnderPolicy(upload)
  } catch (error) {
    // The session is checked again after every failure, because the next way would ask the server
    // in the name of whoever is signed in by then.
    if (request.fallbackToServer === false || !upload.isSameSession()) throw error
    upload.report(6, 0, upload.size)
    console.warn('[app-cos-direct-upload] post policy upload failed, fallback to presigned PUT', error)
    // Who may not register a file may not do so after a PUT either; the server registers what it stores itself.
    if (isRefusal(error)) return uploadThroughServer(upload)
  }
  try {
    return await uploadPresigned(upload)
  } catch (error) {
    if (!upload.isSameSession()) throw error
    upload.report(12, 0, upload.size)
    console.warn('[app-cos-direct-upload] presigned PUT upload failed, fallback to server upload', error)
  }
  return uploadThroughServer(upload)
}

interface BatchRequest extends UploadRequest {
  files?: UploadRequest[]
  onFileProgress?: (event: UploadProgressEvent, file: UploadRequest, index: number) => void
}

/** One after another, stopping at the first failure. @public */
export async function uploadAppFiles({ files = [], onFileProgress, ...shared }: BatchRequest) {
  const results: UploadResult[] = []
  for (const [index, file] of files.entries()) {
    const onProgress = (event: UploadProgressEvent) => onFileProgress?.(event, file, index)
    // The file's own fields override the shared ones. `onProgress` comes last and replaces one set
    // on the file, so progress of a list is heard through `onFileProgress` only.
    results.push(await uploadAppFile({ ...shared, ...file, onProgress }))
  }
  return results
}
