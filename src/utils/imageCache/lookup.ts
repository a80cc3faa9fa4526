import { isPicture } from '@/domain/files/content'
import { toViewableUrl } from '@/domain/files/imageUrlUtils'
import { isWebAddress } from '@/domain/files/objectStore'
import { toArray } from '@/domain/values'
import { previewImages } from '@/platform/feedback'
import { beginsAs, getFileInfo, releaseTempFile, saveFile } from '@/platform/files'
import { getTopPage } from '@/platform/pages'
import { downloadFile } from '@/platform/transfer'
import { noteSession } from '@/utils/auth'
import { buildImageCacheKey } from './cacheKey'
import { DEFAULT_CATEGORY, entries, removeEntry, verifiedEntry, writeIndexSoon } from './entries'

const MAX_ENTRIES = 160

const inFlight = new Map<string, Promise<string>>()

/** Drops the pictures that were shown longest ago. */
function evictImageCache() {
  const newestFirst = [...entries()].sort(([, a], [, b]) => b.updatedAt - a.updatedAt)
  for (const [key] of newestFirst.slice(MAX_ENTRIES)) void removeEntry(key)
}

async function lookUp(key: string, sourceUrl: string, category: string): Promise<string> {
  function record(localPath: string, size = 0) {
    entries().set(key, { localPath, sourceUrl, updatedAt: Date.now(), size, category })
    writeIndexSoon()
    return localPath
  }

  const isSameSession = noteSession()
  const hit = await verifiedEntry(key)
  if (hit && (await beginsAs(hit.localPath, isPicture))) return record(hit.localPath, hit.size)
  if (hit) await removeEntry(key)

  // Whatever fails from here on, the caller still gets something to show.
  const download = await downloadFile({ url: sourceUrl }).catch(() => undefined)
  if (!download?.tempFilePath) return sourceUrl
  // A hotspot may have sent its page instead, and the cache may be the next user's by now.
  if (!(await beginsAs(download.tempFilePath, isPicture)) || !isSameSession()) {
    releaseTempFile(download.tempFilePath)
    return sourceUrl
  }
  const savedPath = await saveFile(download.tempFilePath).catch(() => '')
  if (!savedPath) return download.tempFilePath
  record(savedPath, (await getFileInfo(savedPath))?.size)
  evictImageCache()
  return savedPath
}

/** The path of a picture's copy on the phone, downloading it when needed; else the address itself. */
export function ensureImageCached(url = '', options?: string | { category?: string }): Promise<string> {
  if (!isWebAddress(url)) return Promise.resolve(url)
  const key = buildImageCacheKey(url)
  const category = (typeof options === 'string' ? options : options?.category) || DEFAULT_CATEGORY
  const path = inFlight.get(key) ?? lookUp(key, url, category).finally(() => inFlight.delete(key))
  inFlight.set(key, path)
  return path
}

/** The recorded copy, without testing its file; empty when there is none. */
export const getCachedImagePathSync = (url = ''): string =>
  isWebAddress(url) ? (entries().get(buildImageCacheKey(url))?.localPath ?? '') : url

/** Forgets a copy that would not display. Its file stays: another view may be showing it. */
export function removeCachedImage(url: string, persist = true) {
  if (entries().delete(buildImageCacheKey(url)) && persist) writeIndexSoon()
}

/** For a picture that the user may never turn to: its copy if there is one, else its address. */
async function keptOr(url: string) {
  const kept = isWebAddress(url) && (await verifiedEntry(buildImageCacheKey(url)))
  return kept ? kept.localPath : url
}

/** `current` is one of the addresses, or a position among those that are not empty. */
export async function previewCachedImages(urls: unknown, current: number | string = 0) {
  const shown = toArray(urls).filter(Boolean).map(String)
  if (shown.length === 0) return
  const position = typeof current === 'number' ? current : shown.indexOf(current)
  const isSameSession = noteSession()
  const page = getTopPage()
  const paths = await Promise.all(
    shown.map(toViewableUrl).map((url, index) => (index === position ? ensureImageCached(url) : keptOr(url))),
  )
  // Pictures that come late must not open over another page.
  if (isSameSession() && page === getTopPage()) void previewImages(paths, position in paths ? position : 0)
}
