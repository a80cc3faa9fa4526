/*
 * Prepares cached files for display: sizes and counts by category and in all, the time of the last
 * update, and a line on where a file came from.
 */
import { formatDate, isValidDate } from '@/domain/dates'
import { spaced, tr } from '@/locales'
import { totalSizeOf, type CacheItem } from './cacheItems'
import { getFileExt } from './fileTypes'

/**
 * The texts are functions so that tr runs when they are shown and not once when the module loads.
 */
export const cacheCategories = {
  image: { label: () => tr('图片缓存'), emptyText: () => tr('暂无图片缓存') },
  video: { label: () => tr('视频缓存'), emptyText: () => tr('暂无视频缓存') },
  file: { label: () => tr('文件缓存'), emptyText: () => tr('暂无文件缓存') },
}

export type CacheCategory = keyof typeof cacheCategories

export type CacheOverview = Record<CacheCategory, { size: number; count: number }> & {
  totalSize: number
  totalCount: number
}

export function buildOverview(lists: Record<CacheCategory, CacheItem[]>): CacheOverview {
  const figuresOf = (items: CacheItem[]) => ({ size: totalSizeOf(items), count: items.length })
  const [image, video, file] = [figuresOf(lists.image), figuresOf(lists.video), figuresOf(lists.file)]
  return {
    image,
    video,
    file,
    totalSize: image.size + video.size + file.size,
    totalCount: image.count + video.count + file.count,
  }
}

export function formatCacheTime(time: number): string {
  const date = new Date(time)
  // 0 would be a valid date in 1970, so it is tested separately and shown as unknown.
  return time && isValidDate(date) ? formatDate(date, true).slice(0, -':ss'.length) : tr('更新时间未知')
}

/**
 * Keeps both ends, 22 + 3 + 14 = 39 characters, so even a text of 43 gets shorter.
 */
const shorten = (text: string) => (text.length > 42 ? `${text.slice(0, 22)}...${text.slice(-14)}` : text)

export function getItemDesc({ sourceUrl, conversationId, fileType }: CacheItem): string {
  // The fragment goes first, or it could take up the end that shorten keeps.
  if (sourceUrl) return spaced(tr('来源：'), shorten(sourceUrl.replace(/#.*/s, '')))
  if (conversationId) return spaced(tr('会话目录：'), conversationId)
  return fileType ? spaced(tr('文件类型：'), getFileExt(fileType)) : tr('本地缓存文件')
}
