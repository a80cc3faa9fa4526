/*
 * Checks the small helpers around uploads and the list upload built on them. `uploadLocalFile` is
 * mocked to return the file name as the address, so the results show which name was derived from
 * each key.
 */
import { expect, it, vi } from 'vitest'
import type { UploadItem } from '@/domain/upload/items'
import { writeTempFile } from '@/platform/files'
import {
  base64ToArrayBuffer,
  buildRemoteUrl,
  formatBytes,
  isUploadSuccess,
  normalizeUploadBody,
} from './helpers'
import { extractDirectoryFromKey, multipartUploadWithServer } from './keyedUpload'

// The name `lost` gets an empty address, which stands for an upload that ends without an error but
// yields nothing usable.
vi.mock('./localUpload', () => ({
  uploadLocalFile: async ({ fileName }: { fileName: string }) => ({
    url: fileName === 'lost' ? '' : fileName,
  }),
}))

it('uploads the waiting items of a list, whatever becomes of one', async () => {
  const files = [
    { key: 'a/done', status: 'success', isRemote: true },
    { key: 'a/lost', status: 'waiting' },
    { key: 'a/busy', status: 'processing' },
    { key: 'a/kept', status: 'waiting' },
  ] as UploadItem[]
  const [onSuccess, onError] = [vi.fn(), vi.fn()]
  // Only the two waiting items are touched. The failure of `a/lost` does not keep `a/kept` from
  // being uploaded, and the callbacks get positions in the full list, 1 and 3.
  expect(await multipartUploadWithServer({ files, onSuccess, onError })).toEqual([{ url: 'kept' }])
  expect(files.map(({ status }) => status)).toEqual(['success', 'error', 'processing', 'success'])
  expect(onError.mock.calls).toEqual([[new Error('upload url missing'), files[1], 1]])
  expect(onSuccess.mock.calls).toEqual([['kept', files[3], 3]])
})

// The query is cut off before the key is split, so the slashes in `?from=/b/c` do not count as
// folders. A key without a folder falls back to the default one.
it.each([
  ['a.jpg', 'images/order'],
  ['/a.jpg', 'images/order'],
  ['images/up/a.jpg?from=/b/c', 'images/up'],
])('files the key %s under %s', (key, folder) => {
  expect(extractDirectoryFromKey(key)).toBe(folder)
})

it('reads the bytes behind a local path or a data address, and leaves a web address alone', async () => {
  const tempFilePath = await writeTempFile(new Blob(['abc']), 'a.txt')
  expect(await normalizeUploadBody({ tempFilePath })).toHaveProperty('byteLength', 3)
  expect(await normalizeUploadBody('HTTPS://s/a')).toBe('HTTPS://s/a')
  expect([...new Uint8Array(await base64ToArrayBuffer('data:image/png;base64,AQID'))]).toEqual([1, 2, 3])
})

it("judges the store's replies and writes sizes", () => {
  const replies = [undefined, { statusCode: 403 }, { statusCode: 204 }, { Location: 's/a' }]
  expect(replies.map(isUploadSuccess)).toEqual([false, false, true, true])
  expect(buildRemoteUrl({ Location: 's/a' })).toBe('https://s/a')
  // 1536 is 1.5 times 1024 and 1048576 is 1024 squared, hence KB and MB; trailing zeros of the
  // decimals are not written.
  expect([formatBytes(0), formatBytes(1536), formatBytes(1048576, 0)]).toEqual(['0 Bytes', '1.5 KB', '1 MB'])
})
