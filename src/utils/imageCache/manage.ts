import { newestFirst, totalSizeOf, type CacheStats } from '@/domain/files/cacheItems'
import { decodeLeniently } from '@/domain/files/objectStore'
import { entries, removeEntry, verifiedEntry, writeIndex, type ImageCacheEntry } from './entries'

export interface ImageCacheItem extends ImageCacheEntry {
  id: string
  cacheKey: string
  previewUrl: string
  displayName: string
}

export type ImageCacheStats = CacheStats<'image' | 'avatar'>

/** "image" stands for everything but avatars. */
function isInCategory({ category }: ImageCacheEntry, filter?: string) {
  if (!filter || filter === 'all') return true
  return filter === 'image' ? category !== 'avatar' : category === filter
}

const lastSegment = (address: string) =>
  decodeLeniently(
    address
      .replace(/[?#].*/s, '')
      .split('/')
      .findLast(Boolean) ?? '',
  )

async function toItem(cacheKey: string): Promise<ImageCacheItem | undefined> {
  const entry = await verifiedEntry(cacheKey)
  if (!entry) return undefined
  const displayName = lastSegment(entry.sourceUrl) || lastSegment(entry.localPath) || '未命名图片'
  return { ...entry, id: cacheKey, cacheKey, previewUrl: entry.localPath, displayName }
}

/** The copies whose files exist, newest first. */
export async function listImageCacheItems(category?: string): Promise<ImageCacheItem[]> {
  return (await Promise.all([...entries().keys()].map(toItem)))
    .filter((item) => item !== undefined)
    .filter((item) => isInCategory(item, category))
    .sort(newestFirst)
}

export async function getImageCacheStats(): Promise<ImageCacheStats> {
  const items = await listImageCacheItems()
  const images = items.filter((item) => isInCategory(item, 'image'))
  const avatars = items.filter((item) => isInCategory(item, 'avatar'))
  return {
    totalSize: totalSizeOf(items),
    totalCount: items.length,
    imageSize: totalSizeOf(images),
    imageCount: images.length,
    avatarSize: totalSizeOf(avatars),
    avatarCount: avatars.length,
  }
}

/** Takes cache keys, not addresses. */
export async function deleteImageCacheItems(cacheKeys: string | string[]) {
  await Promise.all([cacheKeys].flat().map(removeEntry))
  writeIndex()
}

export function clearImageCache(category?: string) {
  const cleared = [...entries()].filter(([, entry]) => isInCategory(entry, category))
  return deleteImageCacheItems(cleared.map(([key]) => key))
}
