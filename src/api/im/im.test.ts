import { expect, it, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { toastText } from '@/testing/testPage'
import { uploadLocalFile } from '@/utils/upload'
import * as imApi from '.'

vi.mock('@/utils/upload', () => ({ uploadLocalFile: vi.fn(async () => ({ url: 'u', key: 'k' })) }))

it('answers the calls of other areas itself while messaging is off', async () => {
  const calls = fakeServer()
  const lists = [
    imApi.getConversationList({ pageNum: 1, pageSize: 9 }),
    imApi.getContactList(),
    imApi.getSupportQueue(),
  ]
  expect((await Promise.all(lists)).map(({ rows }) => rows)).toEqual([[], [], []])
  expect((await imApi.getConversationByOrder('MV1')).data).toBeNull()
  expect(calls).toEqual([])
})

it('keeps a peer’s id inside its path segment', async () => {
  const calls = fakeServer()
  await imApi.removeConversationMember('1/../2', '3?x')
  await imApi.getConversationMessages('a#b')
  await expect(imApi.recallMessage('..')).rejects.toMatchObject({ code: 404 })
  expect(calls.map(({ line }) => line)).toEqual([
    'DELETE /im/conversations/1%2F..%2F2/members/3%3Fx',
    'GET /im/conversations/a%23b/messages?pageSize=100',
  ])
})

it('fails to mark as read without a toast, which would hide what the user was told', async () => {
  fakeServer(() => ({ code: 500, msg: 'down' }))
  const marks = await Promise.allSettled([imApi.batchMarkAsRead(1), imApi.markMentionsAsRead(1, [2])])
  expect(marks.map(({ status }) => status)).toEqual(['rejected', 'rejected'])
  expect(toastText()).toBeUndefined()
})

it.each([
  [{ code: 0, orderId: 'MV1' }, 'MV1'],
  [{ code: 0, data: { orderId: 'MV1' } }, 'MV1'],
  [{ code: 403 }, undefined],
])('finds the verified order of %j', async (reply, orderId) => {
  fakeServer(() => reply)
  expect((await imApi.verifyOrder('MV1')).data?.orderId).toBe(orderId)
})

it.each([
  [imApi.uploadFile, '_tmp/a.PDF?v=1', /^a\.PDF$/, 'application/pdf'],
  [imApi.uploadFile, '_tmp/pdf', /^pdf$/, 'application/octet-stream'],
  [imApi.uploadVideo, '_tmp/', /^video-\d+$/, 'video/mp4'],
  [imApi.uploadVideo, '_tmp/a.mov', /^a\.mov$/, 'video/quicktime'],
  [imApi.uploadVideo, '_tmp/a.webm', /^a\.webm$/, 'audio/webm'],
])('names and types upload %#', async (upload, path, name, contentType) => {
  await upload(path)
  expect(vi.mocked(uploadLocalFile).mock.lastCall?.[0]).toMatchObject({
    fileName: expect.stringMatching(name),
    contentType,
  })
})
