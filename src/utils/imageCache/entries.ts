import { isRecord, toNumber, toRecord, toText } from '@/domain/values'
import { getFileInfo, removeFile } from '@/platform/files'
import { storage } from '@/platform/storage'
import { onAppHide } from '@/platform/system'

export interface ImageCacheEntry {
  localPath: string
  sourceUrl: string
  /** When it was last downloaded or shown. */
  updatedAt: number
  size: number
  category: string
}

export const DEFAULT_CATEGORY = 'image'

const INDEX_KEY = 'app_image_cache_v1'
/** A screen of photos touches its entries within moments; they share one write. */
const WRITE_DELAY_MS = 300

let index: Map<string, ImageCacheEntry> | undefined
let writeTimer: ReturnType<typeof setTimeout> | undefined

const toEntry = (stored: Record<string, unknown>): ImageCacheEntry => ({
  localPath: toText(stored.localPath),
  sourceUrl: toText(stored.sourceUrl),
  updatedAt: toNumber(stored.updatedAt),
  size: toNumber(stored.size),
  category: toText(stored.category) || DEFAULT_CATEGORY,
})

/** The index by cache key, read from storage on first use. */
export function entries(): Map<string, ImageCacheEntry> {
  if (index) return index
  index = new Map()
  const stored = storage.get(INDEX_KEY)
  for (const [key, entry] of Object.entries(toRecord(stored))) {
    if (isRecord(entry)) index.set(key, toEntry(entry))
  }
  onAppHide(() => writeTimer && writeIndex())
  return index
}

export function writeIndex() {
  clearTimeout(writeTimer)
  writeTimer = undefined
  if (entries().size > 0) storage.set(INDEX_KEY, Object.fromEntries(entries()))
  else storage.remove(INDEX_KEY)
}

export function writeIndexSoon() {
  writeTimer ??= setTimeout(writeIndex, WRITE_DELAY_MS)
}

/** The entry with its file's present size; one whose file is gone is dropped. */
export async function verifiedEntry(key: string): Promise<ImageCacheEntry | undefined> {
  const entry = entries().get(key)
  if (!entry) return undefined
  const file = await getFileInfo(entry.localPath)
  if (file) return { ...entry, size: file.size || entry.size }
  if (entries().get(key) === entry) entries().delete(key)
  writeIndexSoon()
  return undefined
}

/** Removes an entry at once, and then its file. */
export async function removeEntry(key: string) {
  const path = entries().get(key)?.localPath
  entries().delete(key)
  if (path) await removeFile(path).catch((error: unknown) => console.warn('[imageCache] file stays', error))
}
