import { sumOf } from '@/domain/values'

/** A kept file, of the image cache or of the file cache. */
export interface CacheItem {
  id: string
  localPath: string
  displayName: string
  size: number
  updatedAt: number
  sourceUrl?: string
  conversationId?: string
  fileType?: string
}

/** Bytes and files, in all and of each category. */
export type CacheStats<Category extends string> = Record<`${'total' | Category}${'Size' | 'Count'}`, number>

export const totalSizeOf = (items: CacheItem[]) => sumOf(items, (item) => item.size)

export const newestFirst = (a: CacheItem, b: CacheItem) =>
  b.updatedAt - a.updatedAt || b.size - a.size || a.displayName.localeCompare(b.displayName)
