/*
 * Runs the file cache against a map of paths and sizes in place of the phone's disk, with the
 * download, the copy and the viewers mocked. Each test starts from an empty map, a PDF as content
 * and a download that succeeds, then changes the one step it is about. What is left in the map at
 * the end shows which files were kept, released or deleted.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { openDocumentAs, viewDocument } from '@/platform/documents'
import { currentToast } from '@/platform/feedback/notices'
import { copyFile, makeFolder } from '@/platform/files'
import { downloadFile } from '@/platform/transfer'
import { removeToken } from '@/utils/auth'
import * as cache from '.'

/**
 * Hoisted because the mock factories below are moved above the imports, where an ordinary constant
 * would not exist yet.
 */
const files = vi.hoisted(() => new Map<string, number>())
/** How every file begins. */
const content = vi.hoisted(() => ({ start: '' }))

vi.mock('@/platform/documents')
vi.mock('@/platform/transfer')
// Replaces what touches the disk; the other exports, such as `folderOf`, stay real, so paths are
// built as in the app.
vi.mock('@/platform/files', async (original) => ({
  ...(await original<object>()),
  makeFolder: vi.fn(),
  copyFile: vi.fn(),
  getFileInfo: async (path: string) => (files.has(path) ? { size: files.get(path) } : undefined),
  listFiles: async () => [...files].map(([path, size]) => ({ path, size, name: path.split('/').at(-1) })),
  removeFile: async (path: string) => files.delete(path),
  beginsAs: async (_: string, test: (start: string) => boolean) => test(content.start),
  releaseTempFile: (path: string) => files.delete(path),
}))

beforeEach(() => {
  files.clear()
  content.start = '%PDF-1.7'
  // This drops the implementations as well, so the defaults have to be set after it.
  vi.resetAllMocks()
  vi.mocked(makeFolder).mockResolvedValue()
  vi.mocked(copyFile).mockImplementation(async (_, to) => void files.set(to, 10))
  // The temporary file is put into the map so that a test can see whether it was released.
  vi.mocked(downloadFile).mockImplementation(async () => {
    files.set('_tmp/a', 10)
    return { status: 200, tempFilePath: '_tmp/a' }
  })
})

const download = (fileName = 'a.pdf') => cache.downloadToCache('https://s/a', 'c', 7, fileName)

// Each folder or name that is no plain name turns into a digest, shown here as #, while a usable
// extension survives. In the last row 84 characters of 3 bytes make 252, and ".pdf" brings the
// name to 256, one over the limit of 255.
it.each([
  ['c', '7', 'Estimate.PDF', 'c/7.pdf'],
  ['a/b', 'https%3A%2F%2Fs%2Fa', 'notes.', 'a/b/https%3A%2F%2Fs%2Fa'],
  ['../..', '7', 'a', '#/#/7'],
  ['c', '../../x', 'a.pdf', 'c/#.pdf'],
  ['c', '..', '', 'c/#'],
  ['c', '7', 'a./../../x', 'c/7'],
  ['c\\..', '見'.repeat(84), 'a.pdf', '#/#.pdf'],
])('keeps %s, %s, %s inside the folder', (conversationId, fileId, fileName, expected) => {
  const path = cache.getCachePath(conversationId, fileId, fileName)
  // A digest is written without leading zeros, so it can be shorter than 32 digits.
  expect(path.replace(/[0-9a-f]{24,32}/g, '#')).toBe(`_doc/im_files/${expected}`)
})

// Both ids are over the limit and differ only in their last character. The same id must give the
// same digest again, or a cached file would never be found.
it('tells long ids apart by their ends', () => {
  const [first, second, again] = [1, 2, 1].map((n) => cache.getCachePath('c', 'x'.repeat(300) + n))
  expect([first === second, first === again]).toEqual([false, true])
})

// The second call finds the file, sees that its start fits the extension and returns without a
// request.
it('downloads once, and leaves no temporary file', async () => {
  expect([await download(), await download()]).toEqual(['_doc/im_files/c/7.pdf', '_doc/im_files/c/7.pdf'])
  expect(downloadFile).toHaveBeenCalledTimes(1)
  expect([...files.keys()]).toEqual(['_doc/im_files/c/7.pdf'])
})

// The second call rejects the cached copy by its changed start, deletes it and downloads again;
// that answer is a page too, so its temporary file goes as well and the map ends empty.
it("takes no hotspot's page for the document, nor for its copy", async () => {
  await download()
  content.start = '<html><script>location = "http://10.0.0.1"</script>'
  await expect(download()).rejects.toMatchObject({ errMsg: '下载失败：收到的不是该文件，请检查网络' })
  expect([...files.keys()]).toEqual([])
  content.start = '%PDF-1.7'
  await download()
  expect([...files.keys()]).toEqual(['_doc/im_files/c/7.pdf'])
})

it.each([
  [404, { errMsg: '文件已过期', expired: true }],
  [500, { errMsg: '下载失败，状态码：500', expired: false }],
])('reports the status %i', async (status, failure) => {
  vi.mocked(downloadFile).mockResolvedValue({ status, tempFilePath: '' })
  await expect(download()).rejects.toMatchObject(failure)
})

// The session is noted before the first await, so signing out right after the call already counts
// as a change.
it('keeps no file that arrives after its user has signed out', async () => {
  const downloading = download()
  removeToken()
  await expect(downloading).rejects.toThrow()
  expect([...files.keys()]).toEqual([])
})

it('downloads nothing when its folder cannot be made', async () => {
  vi.mocked(makeFolder).mockRejectedValue(new Error('disk full'))
  await expect(download()).rejects.toMatchObject({ errMsg: '创建缓存目录失败：disk full' })
  expect(downloadFile).not.toHaveBeenCalled()
})

// The copy fails both times, and the size it leaves decides. 4 bytes against the temporary file's
// 10 are removed and the error passed on; 10 against 10 is taken as the work of a parallel
// download.
it('takes a copy that another download placed, but never half a file', async () => {
  const failLeaving = (size: number) =>
    vi.mocked(copyFile).mockImplementation(async (_, to) => {
      files.set(to, size)
      throw new Error('disk full')
    })
  failLeaving(4)
  await expect(download()).rejects.toMatchObject({ errMsg: '缓存文件失败：disk full' })
  expect(await cache.isCached('c', 7, 'a.pdf')).toBe(false)
  failLeaving(10)
  expect(await download()).toBe('_doc/im_files/c/7.pdf')
})

// The three names share the id 7 but not the extension, so they become three entries of 10 bytes
// each. A name without an extension counts as a file.
it('counts and clears videos apart from other files', async () => {
  for (const name of ['a.webm', 'a.mp3', 'a']) await download(name)
  expect(await cache.getFileCacheStats()).toMatchObject({ totalSize: 30, videoCount: 1, fileCount: 2 })
  await cache.clearFileCache('video')
  expect(await cache.listFileCacheItems()).toMatchObject([
    { displayName: '7', conversationId: 'c' },
    { fileType: 'mp3' },
  ])
})

// The second path begins with the cache folder, but its ".." is no plain name, so it is left alone
// like the first.
it('deletes nothing outside the folder', async () => {
  const paths = ['_doc/saved/a', '_doc/im_files/../saved/b', '_doc/im_files/c/7']
  for (const path of paths) files.set(path, 1)
  await cache.deleteFileCacheItems(paths)
  expect([...files.keys()]).toEqual(paths.slice(0, 2))
})

it('asks the system when the viewer fails, and tells when that fails too', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.mocked(viewDocument).mockRejectedValue(new Error('no viewer'))
  vi.mocked(openDocumentAs).mockRejectedValue(new Error('no app'))
  await cache.openFile('_doc/a', 'PDF')
  expect(openDocumentAs).toHaveBeenCalledWith('_doc/a', 'application/pdf')
  expect(currentToast.value?.text).toBe('无法打开此文件')
})
