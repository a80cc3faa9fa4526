/*
 * Uploads files whose object key already says where they belong. The key is split into folder and
 * name, and `uploadFile` passes both to `uploadLocalFile`. `multipartUpload` does this for a list,
 * one item at a time, and writes status, progress and address into the caller's own items, so
 * whoever shows them sees each step.
 */
import { withoutQuery } from '@/domain/files/objectStore'
import { DEFAULT_DIR } from '@/domain/upload/fileFacts'
import type { UploadItem } from '@/domain/upload/items'
import { clamp } from '@/domain/values'
import { extractLocalPath } from './helpers'
import { uploadLocalFile } from './localUpload'
import type { UploadRequest, UploadResult } from './types'

/** @public */
export const extractFileNameFromKey = (key: string) =>
  withoutQuery(key).split('/').at(-1) || `upload-${Date.now()}.bin`

/** @public */
export const extractDirectoryFromKey = (key: string) =>
  withoutQuery(key).split('/').slice(0, -1).join('/') || DEFAULT_DIR

type KeyedRequest = Pick<UploadRequest, 'file' | 'filePath' | 'fileName' | 'onProgress'> & { key?: string }

/** Uploads a file under the folder and name that its object key spells out. @public */
export function uploadFile({ file, filePath, fileName, key = '', onProgress }: KeyedRequest) {
  // A path found in `file` wins over `filePath`, and a given name over the key's. The key
  // `images/up/a.jpg?v=1` gives the folder `images/up` and the name `a.jpg`.
  return uploadLocalFile({
    file,
    filePath: extractLocalPath(file) || filePath,
    fileName: fileName || extractFileNameFromKey(key),
    dir: extractDirectoryFromKey(key),
    onProgress,
  })
}

type Listener<Value> = (value: Value, item: UploadItem, index: number) => void

interface Batch {
  files: UploadItem[]
  onTaskReady?: Listener<string>
  onProgress?: Listener<number>
  onSuccess?: Listener<string>
  onError?: Listener<unknown>
}

/** Uploads the waiting items one after another, changing them in place; a failure stops no other. */
export async function multipartUpload({ files, onTaskReady, onProgress, onSuccess, onError }: Batch) {
  const results: UploadResult[] = []
  // Paired with their positions before filtering, so the callbacks get the index in `files`, not
  // in the filtered list. The choice is made once: an item that starts to wait during the run is
  // not picked up.
  const waiting = [...files.entries()].filter(([, item]) => !item.isRemote && item.status === 'waiting')
  for (const [index, item] of waiting) {
    const report = (percent: number) => {
      // Held between 1 and 99, because 100 is set only once an address has arrived; an upload may
      // report 100 before its result has been checked.
      item.progress = clamp(percent, 1, 99)
      onProgress?.(item.progress, item, index)
    }
    // The index keeps the ids of one list apart even when two items start within the same
    // millisecond.
    item.taskId = `server-upload-${Date.now()}-${index}`
    item.status = 'uploading'
    onTaskReady?.(item.taskId, item, index)
    report(1)
    try {
      const filePath = item.previewUrl || item.url
      const result = await uploadFile({
        filePath,
        key: item.key,
        onProgress: ({ percent }) => report(percent),
      })
      // An upload that resolves without an address is turned into a failure, so that it takes the
      // same path as a rejected one.
      if (!result.url) throw new Error('upload url missing')
      Object.assign(item, { isRemote: true, status: 'success', progress: 100, url: result.url })
      onSuccess?.(result.url, item, index)
      results.push(result)
    } catch (error) {
      item.status = 'error'
      onError?.(error, item, index)
    }
  }
  // Holds the successes only, so it can be shorter than `files` and its positions need not match.
  return results
}

/** @public */
export const multipartUploadWithServer = (batch: Batch) => multipartUpload(batch)
