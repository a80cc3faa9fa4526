import { isAsNamed } from '@/domain/files/content'
import { extensionOf } from '@/domain/files/fileTypes'
import type { Id } from '@/domain/values'
import {
  beginsAs,
  copyFile,
  folderOf,
  getFileInfo,
  makeFolder,
  releaseTempFile,
  removeFile,
} from '@/platform/files'
import { isAppRuntime } from '@/platform/runtime'
import { downloadFile } from '@/platform/transfer'
import { noteSession } from '@/utils/auth'
import { errorText, SESSION_EXPIRED } from '@/utils/request'
import { getCachePath } from './paths'

class FileCacheError extends Error {
  constructor(
    /** For the user; Chinese in every language. */
    readonly errMsg: string,
    /** The server no longer has the file. */
    readonly expired = false,
  ) {
    super(errMsg)
  }
}

const failWith = (prefix: string) => (error: unknown) => {
  throw new FileCacheError(prefix + errorText(error, String(error)))
}

const sizeOf = async (path: string) => (await getFileInfo(path))?.size

const exists = async (path: string) => (await sizeOf(path)) !== undefined

/** A download of the same file that ran alongside may get there first. */
async function place(tempFilePath: string, path: string) {
  if (await exists(path)) return
  try {
    await copyFile(tempFilePath, path)
  } catch (error) {
    const size = await sizeOf(path)
    if (size === undefined) throw error
    if (size === (await sizeOf(tempFilePath))) return
    // Half a file would be served for good.
    await removeFile(path)
    throw error
  }
}

/** @public */
export const isCached = (conversationId: Id, fileId: Id, fileName?: string) =>
  exists(getCachePath(conversationId, fileId, fileName))

/** The path of the file on the phone, downloaded unless it is there. Rejects with a `FileCacheError`. */
export async function downloadToCache(
  url: string,
  conversationId: Id,
  fileId: Id,
  fileName?: string,
  onProgress?: (percent: number) => void,
): Promise<string> {
  const isSameSession = noteSession()
  const path = getCachePath(conversationId, fileId, fileName)
  const isAsAskedFor = (start: string) => isAsNamed(extensionOf(path), start)
  if (await exists(path)) {
    if (await beginsAs(path, isAsAskedFor)) return path
    // A hotspot's page, kept before this was looked at.
    await removeFile(path)
  }
  await makeFolder(folderOf(path)).catch(failWith('创建缓存目录失败：'))

  const { status, tempFilePath } = await downloadFile({
    url,
    onProgress: ({ percent }) => onProgress?.(percent),
  }).catch(failWith('下载失败：'))
  if (status === 404) throw new FileCacheError('文件已过期', true)
  if (status !== 200) throw new FileCacheError(`下载失败，状态码：${status}`)
  if (!(await beginsAs(tempFilePath, isAsAskedFor))) {
    releaseTempFile(tempFilePath)
    throw new FileCacheError('下载失败：收到的不是该文件，请检查网络')
  }
  // The cache may be the next user's by now.
  if (!isSameSession()) {
    releaseTempFile(tempFilePath)
    throw new FileCacheError(SESSION_EXPIRED)
  }
  // The hosted web build could never clear what it kept.
  if (!isAppRuntime) return tempFilePath

  await place(tempFilePath, path)
    .catch(failWith('缓存文件失败：'))
    .finally(() => releaseTempFile(tempFilePath))
  return path
}
