/*
 * Runs the native transport against a faked plug-in whose upload and download both reject, and
 * checks what reaches the caller: a reply if the failure carries an HTTP status, a rejection if it
 * does not. The fakes read and write through the same file helpers as the transport, so the
 * temporary files are tested along with the calls.
 */
import { FileTransfer } from '@capacitor/file-transfer'
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { getFileInfo, readFile, writeFile } from '../files'
import { nativeTransport } from './native'

vi.mock('@capacitor/file-transfer', () => ({
  FileTransfer: { addListener: async () => ({ remove() {} }), uploadFile: vi.fn(), downloadFile: vi.fn() },
}))

const failure = (data: object) => Object.assign(new Error('The operation failed with an error.'), { data })

it('posts a form as one file under its own content type, and takes a refusal for a reply', async () => {
  let body = ''
  vi.mocked(FileTransfer.uploadFile).mockImplementation(async ({ path }) => {
    // Read inside the fake, because the transport releases its temporary file as soon as the
    // upload settles.
    body = await (await readFile(path)).text()
    throw failure({ httpStatus: 403, body: 'AccessDenied' })
  })
  const file = { field: 'file', content: new Blob(['bytes']), fileName: 'a.jpg' }
  const reply = await nativeTransport.postForm({ url: 'https://s' }, { key: 'a' }, file)

  expect(reply).toEqual({ status: 403, text: 'AccessDenied' })
  const { headers } = vi.mocked(FileTransfer.uploadFile).mock.lastCall?.[0] ?? {}
  // Matches only if the header names the very boundary that the body was encoded with.
  expect(body.split('\r\n')[0]).toBe(
    headers?.['Content-Type']?.replace('multipart/form-data; boundary=', '--'),
  )
})

it('encodes an address once, and keeps no part of a broken download', async () => {
  vi.mocked(FileTransfer.downloadFile).mockImplementation(async ({ path }) => {
    await writeFile(path, new Blob(['half']))
    throw failure({ exception: 'The request timed out.' })
  })
  // The blank has to become `%20`, while the `%20` already there must not turn into `%2520`.
  const download = nativeTransport.download({ url: 'https://s/見 a%20b.pdf' }, '_tmp/a.pdf')

  await expect(download).rejects.toMatchObject({ reason: 'timeout' })
  expect(vi.mocked(FileTransfer.downloadFile).mock.lastCall?.[0].url).toBe('https://s/%E8%A6%8B%20a%20b.pdf')
  // The transport does not wait for the removal, so pending promises must run before the file is
  // looked up.
  await flushPromises()
  expect(await getFileInfo('_tmp/a.pdf')).toBeUndefined()
})
