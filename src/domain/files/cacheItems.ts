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

export const newestFirst = (a: CacheItem, b: CacheItem) =>
  b.updatedAt - a.updatedAt || b.size - a.size || a.displayName.localeCompare(b.displayName)
