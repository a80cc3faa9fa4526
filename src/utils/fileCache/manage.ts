/*
 * Lists, measures and clears what the downloads have left in the cache folder. The listing is the
 * base: the statistics and the clearing of one category both work on its items, whereas clearing
 * without a category removes the folder itself. Outside the app the list is empty and clearing
 * does nothing.
 */
import { newestFirst, totalSizeOf, type CacheItem, type CacheStats } from '@/domain/files/cacheItems'
import { categoryOf, extensionOf, type FileCategory } from '@/domain/files/fileTypes'
import { listFiles, removeFile, removeFolder, type FileEntry } from '@/platform/files'
import { isAppRuntime } from '@/platform/runtime'
import { CACHE_FOLDER, isInCache } from './paths'

/**
 * `id`, `localPath` and `entryPath` all hold the same full path; `entryPath` is what deletion
 * takes.
 */
export interface FileCacheItem extends CacheItem {
  entryPath: string
  fileName: string
  category: FileCategory
  fileType: string
  conversationId: string
}

export type FileCacheStats = CacheStats<FileCategory>

function toItem({ path, name, size, modifiedAt }: FileEntry): FileCacheItem {
  // The substitute is only for showing; category and type are read from the raw name.
  const fileName = name || '未命名文件'
  // The first folder below the cache folder: "_doc/im_files/c/7.pdf" gives "c". A file lying
  // directly in the cache folder gives an empty string.
  const [conversationId = ''] = path
    .slice(CACHE_FOLDER.length + 1)
    .split('/')
    .slice(0, -1)
  return {
    id: path,
    entryPath: path,
    localPath: path,
    fileName,
    displayName: fileName,
    category: categoryOf(name),
    fileType: extensionOf(name),
    size: size || 0,
    updatedAt: modifiedAt || 0,
    conversationId,
  }
}

const warn = (error: unknown) => console.warn('[FileCache]', error)

/** Newest first; empty when the folder cannot be read. */
export async function listFileCacheItems(category?: FileCategory): Promise<FileCacheItem[]> {
  if (!isAppRuntime) return []
  // `warn` returns undefined, which the fallback turns into an empty list.
  const files = (await listFiles(CACHE_FOLDER).catch(warn)) ?? []
  return files
    .map(toItem)
    .filter((item) => !category || item.category === category)
    .sort(newestFirst)
}

export async function getFileCacheStats(): Promise<FileCacheStats> {
  const items = await listFileCacheItems()
  const videos = items.filter((item) => item.category === 'video')
  const files = items.filter((item) => item.category === 'file')
  return {
    totalSize: totalSizeOf(items),
    totalCount: items.length,
    videoSize: totalSizeOf(videos),
    videoCount: videos.length,
    fileSize: totalSizeOf(files),
    fileCount: files.length,
  }
}

/** Rejects when a file stays. Paths outside the cache are left alone. */
export async function deleteFileCacheItems(entryPaths: string[]) {
  // One failure rejects the whole call, but the other removals have already started and are not
  // undone.
  await Promise.all(entryPaths.filter(isInCache).map(removeFile))
}

/** Removes what it can; never rejects. */
export async function clearFileCache(category?: FileCategory) {
  if (!isAppRuntime) return
  if (!category) return removeFolder(CACHE_FOLDER).catch(warn)
  const items = await listFileCacheItems(category)
  // Each removal catches its own error, so one stubborn file does not keep the rest.
  await Promise.all(items.map(({ entryPath }) => removeFile(entryPath).catch(warn)))
}
