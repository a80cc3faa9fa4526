import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { previews } from '@/platform/feedback/prompts'
import { createPage } from '@/platform/pages/page'
import { stack } from '@/platform/pages/stack'
import { storage } from '@/platform/storage'
import { downloadFile } from '@/platform/transfer'
import { removeToken } from '@/utils/auth'
import * as cache from '.'
import { buildImageCacheKey } from './cacheKey'

const savedFiles = vi.hoisted(() => new Set<string>())
/** Files that hold a web page; all others hold a picture. */
const pages = vi.hoisted(() => new Set<string>())

vi.mock('@/platform/transfer', () => ({ downloadFile: vi.fn() }))
vi.mock('@/platform/files', () => ({
  saveFile: async (path: string) => savedFiles.add(path) && path,
  getFileInfo: async (path: string) => (savedFiles.has(path) ? { size: 10 } : undefined),
  removeFile: async (path: string) => savedFiles.delete(path),
  beginsAs: async (path: string, test: (start: string) => boolean) =>
    test(pages.has(path) ? '<!DOCTYPE html>' : 'GIF89a'),
  releaseTempFile: vi.fn(),
}))

const INDEX_KEY = 'app_image_cache_v1'

beforeEach(async () => {
  vi.useFakeTimers()
  pages.clear()
  previews.waiting.splice(0)
  await cache.clearImageCache()
  vi.mocked(downloadFile)
    .mockReset()
    .mockImplementation(async ({ url }) =>
      url.includes('gone')
        ? { status: 404, tempFilePath: '' }
        : { status: 200, tempFilePath: `copy of ${url}` },
    )
})

afterEach(() => void vi.useRealTimers())

it.each([
  ['https://s/a?w=100&Sign=abc&a=1', 'https://s/a?a=1&w=100'],
  ['https://s/a?%74oken=1&t=2#top?t=3', 'https://s/a#top?t=3'],
  ['https://s/a?sign&imageMogr2/format/jpg& ', 'https://s/a?imageMogr2/format/jpg&sign'],
  ['_tmp/a?t=1', '_tmp/a?t=1'],
])('keys %s as %s', (url, key) => {
  expect(buildImageCacheKey(url)).toBe(key)
})

it('downloads a picture once, and again when its file has gone', async () => {
  const paths = await Promise.all([1, 2].map((n) => cache.ensureImageCached(`https://s/a?t=${n}`)))
  expect(paths).toEqual(['copy of https://s/a?t=1', 'copy of https://s/a?t=1'])
  await cache.ensureImageCached('https://s/a')
  expect(downloadFile).toHaveBeenCalledTimes(1)
  savedFiles.clear()
  expect(await cache.ensureImageCached('https://s/a')).toBe('copy of https://s/a')
})

it('answers the address and records nothing when the download fails', async () => {
  expect(await cache.ensureImageCached('https://s/gone')).toBe('https://s/gone')
  vi.mocked(downloadFile).mockRejectedValue(new Error('Network Error'))
  expect(await cache.ensureImageCached('https://s/a')).toBe('https://s/a')
  expect(await cache.listImageCacheItems()).toEqual([])
})

it("keeps no hotspot's page, and fetches anew what was kept before as one", async () => {
  const [url, copy] = ['https://s/a', 'copy of https://s/a']
  pages.add(copy)
  expect(await cache.ensureImageCached(url)).toBe(url)
  expect(savedFiles.size).toBe(0)
  pages.clear()
  await cache.ensureImageCached(url)
  pages.add(copy)
  vi.mocked(downloadFile).mockResolvedValue({ status: 200, tempFilePath: 'fresh copy' })
  expect(await cache.ensureImageCached(url)).toBe('fresh copy')
  expect([...savedFiles]).toEqual(['fresh copy'])
})

it('previews a picture without waiting for the others, and asks for a JPEG of what could not be drawn', async () => {
  await cache.ensureImageCached('https://s/a')
  await cache.previewCachedImages(['https://s/a', 'https://s/b.HEIC', 'https://s/c.HEIC'], 1)
  const asJpeg = '?imageMogr2/format/jpg'
  expect(previews.waiting[0]?.options).toEqual({
    urls: ['copy of https://s/a', `copy of https://s/b.HEIC${asJpeg}`, `https://s/c.HEIC${asJpeg}`],
    index: 1,
  })
})

it('neither keeps nor shows a picture that arrives after its user has signed out', async () => {
  const previewing = cache.previewCachedImages(['https://s/licence'])
  removeToken()
  await previewing
  expect([savedFiles.size, previews.waiting.length]).toEqual([0, 0])
})

it('opens no preview over a page that has come on top meanwhile', async () => {
  const previewing = cache.previewCachedImages(['https://s/a'])
  stack.value = [{ page: createPage('/pages/mine/index'), component: {} }]
  await previewing
  expect(previews.waiting).toHaveLength(0)
})

it('keeps the 160 pictures shown last, with a handful of index writes', async () => {
  const write = vi.spyOn(storage, 'set')
  for (const number of [...Array(160).keys(), 0, 160]) {
    await cache.ensureImageCached(`https://s/${number}`)
    await vi.advanceTimersByTimeAsync(5)
  }
  await vi.runAllTimersAsync()
  expect(cache.getCachedImagePathSync('https://s/0')).toBe('copy of https://s/0')
  expect(cache.getCachedImagePathSync('https://s/1')).toBe('')
  expect(savedFiles.size).toBe(160)
  expect(Object.keys(storage.get(INDEX_KEY) ?? {})).toHaveLength(160)
  expect(write.mock.calls.length).toBeLessThan(5)
})

it('counts, lists and clears avatars apart from other pictures', async () => {
  await cache.ensureImageCached('https://s/%E7%94%B0.jpg?w=1', 'avatar')
  await cache.ensureImageCached('https://s/chat.jpg', { category: 'chat' })
  expect(await cache.getImageCacheStats()).toMatchObject({ totalSize: 20, imageCount: 1, avatarCount: 1 })
  await cache.clearImageCache('image')
  expect(await cache.listImageCacheItems()).toMatchObject([{ displayName: '田.jpg', category: 'avatar' }])
  await cache.clearImageCache()
  expect([storage.get(INDEX_KEY), savedFiles.size]).toEqual([undefined, 0])
})
