/*
 * Sends files through `uploadAppFile` and its three ways into the store, with the transfers mocked
 * and the server's endpoints answered from a table. A test makes a way fail by changing `answers`
 * or a transfer mock, then reads from `calls`, `percents` and the result which ways were tried and
 * in what order. The result's key tells the ways apart: `p/` comes from the policy, `q/` from the
 * presigned address.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { currentToast } from '@/platform/feedback/notices'
import { writeTempFile } from '@/platform/files'
import { putFile, TransferError, uploadFile } from '@/platform/transfer'
import { fakeServer, type SentCall } from '@/testing/fakeServer'
import { removeToken, setTenantId, setToken } from '@/utils/auth'
import { uploadAppFile, uploadAppFiles } from './appUpload'
import { deleteMultipleFile } from './deleteFiles'
import type { UploadRequest } from './types'

// Only the two transfers are replaced; `TransferError` stays the real class, so the code under
// test recognises the errors thrown here.
vi.mock('@/platform/transfer', async (original) => ({
  ...(await original<object>()),
  uploadFile: vi.fn(),
  putFile: vi.fn(),
}))

const signature = { qSignAlgorithm: 'sha1', qAk: 'ak', qKeyTime: '1;2', qSignTime: '3;4', qSignature: 'sig' }
const policy = {
  host: 'store.example',
  key: 'k/a b.png',
  path: 'p/a.png',
  policy: 'doc',
  configId: 3,
  ...signature,
}
const presigned = {
  uploadUrl: 'https://store.example/put',
  url: 'https://cdn/a.png',
  path: 'q/a.png',
  configId: 4,
}

/** A `Response` is given as it is, anything else as the reply's data. */
let answers: Record<string, unknown>
let calls: SentCall[]
let percents: number[]

/**
 * Takes the path segment after `/infra/file/` and stops at a query, so
 * `/infra/file/presigned-url?x=1` gives `presigned-url`. Other calls give an empty text.
 */
const endpointOf = ({ line }: SentCall) => /\/infra\/file\/([\w-]+)/.exec(line)?.[1] ?? ''

/**
 * The file holds 5 bytes, which is where the size 5 in the expected bodies comes from. `request`
 * is spread last, so a test can override any default.
 */
async function upload(request: UploadRequest = {}) {
  const filePath = await writeTempFile(new Blob(['12345']), 'a.png')
  const onProgress: UploadRequest['onProgress'] = ({ percent }) => percents.push(percent)
  return uploadAppFile({ filePath, fileName: 'a.png', dir: '\\images//up/', onProgress, ...request })
}

/**
 * With the table empty, the policy and the presigned address both fail, which leaves only the
 * upload through the server to receive this reply.
 */
function serverAnswers(status: number, text: string) {
  answers = {}
  vi.mocked(uploadFile).mockResolvedValue({ status, text })
}

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  setToken('secret')
  setTenantId(7)
  percents = []
  answers = { 'post-policy': policy, 'presigned-url': presigned, create: 41 }
  calls = fakeServer((call) => {
    const data = answers[endpointOf(call)]
    if (data instanceof Response) return data
    // An endpoint without an entry answers as a failing server, so deleting an entry is enough to
    // break one step.
    return data ? { code: 0, data } : { code: 500, msg: 'down' }
  })
  vi.mocked(uploadFile).mockReset().mockResolvedValue({ status: 204, text: '' })
  vi.mocked(putFile).mockReset().mockResolvedValue({ status: 200, text: '' })
})

afterEach(() => void vi.useRealTimers())

// The space in the key is escaped in the address but goes into the form as it is; the `+` below
// comes from `URLSearchParams`. The mocked transfer reports no progress, so only the 5 before it
// and the final 100 appear.
it("posts the policy's form without the session, and registers the policy's path", async () => {
  const url = 'https://store.example/k/a%20b.png'
  expect(await upload()).toMatchObject({ key: 'p/a.png', url, response: { recordId: 41 } })
  const form = vi.mocked(uploadFile).mock.lastCall?.[0]
  expect(form?.headers).toBeUndefined()
  expect(String(new URLSearchParams(form?.fields))).toBe(
    'key=k%2Fa+b.png&policy=doc&q-sign-algorithm=sha1&q-ak=ak&q-key-time=1%3B2&q-sign-time=3%3B4' +
      '&q-signature=sig&success_action_status=204',
  )
  expect(calls.map(({ body }) => body)).toEqual([
    { dir: 'images/up', fileName: 'a.png', size: 5, contentType: 'image/png' },
    { configId: 3, path: 'p/a.png', name: 'a.png', url, type: 'image/png', size: 5 },
  ])
  expect(percents).toEqual([5, 100])
})

// The comma, the `#` and the unpaired surrogate each become an underscore, while spaces and other
// scripts stay. The type is found although the extension is in capitals.
it('stores a file under a name that nothing cuts off or splits', async () => {
  await upload({ fileName: 'a, b #2\ud83d 見積書.PNG' })
  expect(calls[0]?.body).toMatchObject({ fileName: 'a_ b _2_ 見積書.PNG', contentType: 'image/png' })
})

it('goes on to the presigned address when the policy is incomplete, unless told not to', async () => {
  answers['post-policy'] = { ...policy, qAk: '', qSignature: null }
  await expect(upload({ fallbackToServer: false })).rejects.toThrow(
    'COS post policy info missing: qAk, qSignature',
  )
  expect(await upload()).toMatchObject({ key: 'q/a.png', url: 'https://cdn/a.png', host: '' })
  // The refused first call adds nothing, because the missing fields are noticed before 5 is
  // reported. The 6 marks the change to the presigned way.
  expect(percents).toEqual([6, 8, 20, 100])
})

// Both direct ways reach the store but fail at `create`, so each is followed by the next. The last
// transfer goes to the server itself and therefore carries the session's headers, unlike the form
// for the store.
it('reports no file as uploaded that the server has not registered', async () => {
  delete answers.create
  vi.mocked(uploadFile).mockResolvedValue({ status: 200, text: '{"code":0,"data":"https://cdn/b.png"}' })
  expect((await upload()).url).toBe('https://cdn/b.png')
  expect(calls.map(endpointOf)).toEqual(['post-policy', 'create', 'presigned-url', 'create'])
  expect(vi.mocked(uploadFile).mock.lastCall?.[0]).toMatchObject({
    fields: { directory: 'images/up' },
    headers: { Authorization: 'Bearer secret', 'tenant-id': '7' },
  })
})

// A 403 at the registration skips the presigned way, whose own `create` would be refused as well,
// and the user sees no message about it.
it('stores a photo through the server when its user may not register files, and asks only once', async () => {
  answers.create = Response.json({ code: 403 })
  vi.mocked(uploadFile)
    .mockResolvedValueOnce({ status: 204, text: '' })
    .mockResolvedValue({ status: 200, text: '{"code":0,"data":"https://cdn/b.png"}' })
  expect((await upload()).url).toBe('https://cdn/b.png')
  expect(calls.map(endpointOf)).toEqual(['post-policy', 'create'])
  expect(currentToast.value).toBeUndefined()
})

const XML = '<?xml version="1.0" encoding="UTF-8"?>'

// A login page of a network can answer 200 in the store's place. HTML, even behind an XML
// declaration, or a bare script therefore counts as not stored, and the upload goes on to the
// presigned way; the store's own XML is accepted.
it.each([
  ['<!DOCTYPE html><title>Wi-Fi</title>', 'q/a.png'],
  [`${XML}\n<html xmlns="http://www.w3.org/1999/xhtml">`, 'q/a.png'],
  ["<script>top.location.href='http://10.0.0.1/login'</script>", 'q/a.png'],
  [`${XML}\n<PostResponse><Key>k</Key></PostResponse>`, 'p/a.png'],
])('takes the answer %s of the store for what it is', async (text, key) => {
  vi.mocked(uploadFile).mockResolvedValueOnce({ status: 200, text })
  expect((await upload()).key).toBe(key)
})

// The session changes while the transfer is pending. After a 204 no registration may follow, and
// after a 500 no other way may be tried, since either would run under the new user's token.
it.each([
  [{ status: 204, text: '' }, ['post-policy']],
  [{ status: 500, text: '' }, ['post-policy']],
])('asks nothing in the name of a user who signed in during the answer %j', async (reply, asked) => {
  vi.mocked(uploadFile).mockImplementation(async () => {
    removeToken()
    setToken('next')
    return reply
  })
  await upload().catch(() => {})
  expect(calls.map(endpointOf)).toEqual(asked)
  expect(uploadFile).toHaveBeenCalledOnce()
})

it('tries each way to an unreachable store once', async () => {
  // The single rejection is used up by the policy upload, so the next `uploadFile` call, the one
  // through the server, gets the good reply.
  vi.mocked(uploadFile)
    .mockRejectedValueOnce(new TransferError('timeout'))
    .mockResolvedValue({ status: 200, text: '{"code":0,"data":"https://cdn/b.png"}' })
  vi.mocked(putFile).mockRejectedValue(new TransferError('timeout'))
  expect((await upload()).url).toBe('https://cdn/b.png')
})

it('gives up a PUT that hangs after 25 seconds', async () => {
  // Only the timeout functions are faked, so other asynchronous work, such as reading the file,
  // goes on by itself.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  serverAnswers(200, '{"data":"https://cdn/b.png"}')
  // Has to follow `serverAnswers`, which empties the table.
  answers['presigned-url'] = presigned
  const started = new Promise<void>((resolve) =>
    vi.mocked(putFile).mockImplementation(() => new Promise(() => resolve())),
  )
  const uploading = upload()
  // The clock may move only once the PUT has begun. Its promise never settles, so nothing but the
  // time limit can end it.
  await started
  await vi.advanceTimersByTimeAsync(24_999)
  expect(uploadFile).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect((await uploading).url).toBe('https://cdn/b.png')
})

// A 200 is not enough: without an address in the body the upload has failed, and a code in the
// body takes precedence over the status. A plain error text is passed on as the message, an HTML
// page is not.
it.each([
  [200, '<html>', { message: '上传接口未返回图片地址' }],
  [200, '{"code":0,"data":""}', { message: '上传接口未返回图片地址' }],
  [200, '{"code":401,"msg":"expired"}', { code: 401, msg: 'expired' }],
  [502, 'Bad Gateway', { code: 502, msg: 'Bad Gateway' }],
  [413, '<html><title>413 Request Entity Too Large', { code: 413, msg: '' }],
])('rejects a server upload answered with %i %s', async (status, text, failure) => {
  serverAnswers(status, text)
  await expect(upload()).rejects.toMatchObject(failure)
})

// The blank second path is refused before any call, so the two calls seen belong to the first file
// and the third is never begun.
it('stops a list of files at the first failure', async () => {
  const files = [{ filePath: '_tmp/a.jpg' }, { filePath: ' ' }, { filePath: '_tmp/c.jpg' }]
  await expect(uploadAppFiles({ files })).rejects.toThrow('Local file path is empty')
  expect(calls.map(endpointOf)).toEqual(['post-policy', 'create'])
})

// Entries that are blank, null or without a `Key` are dropped, and with none left the result is an
// empty list. Plain texts and records can be mixed.
it('deletes objects without a word to the server', async () => {
  expect(await deleteMultipleFile({ key: [' ', null, { name: 'a' }] })).toEqual([])
  expect(await deleteMultipleFile({ key: ['a', { Key: 'b' }] })).toMatchObject({ code: 200, data: true })
  expect(calls).toEqual([])
})
