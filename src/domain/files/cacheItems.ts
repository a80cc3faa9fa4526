/** What the image cache and the file cache both tell of a kept file. */
export interface CacheItem {
  id: string
  localPath: string
  displayName: string
  size: number
  updatedAt: number
}

export const newestFirst = (a: CacheItem, b: CacheItem) =>
  b.updatedAt - a.updatedAt || b.size - a.size || a.displayName.localeCompare(b.displayName)
