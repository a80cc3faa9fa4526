import { beforeEach, expect, it, vi } from 'vitest'
import { mapMessageRow } from '@/domain/im/messageRow'
import { viewDocument } from '@/platform/documents'
import { loadingText } from '@/platform/feedback/notices'
import { saveImageToAlbum, saveVideoToAlbum } from '@/platform/media'
import { openTestPage, toastText } from '@/testing/testPage'
import { downloadToCache } from '@/utils/fileCache/download'
import type { Chat } from '../context'
import { saveFileToLocal, saveMediaToAlbum } from './saving'
import { useDocuments } from './useDocuments'

vi.mock('@/platform/documents')
vi.mock('@/platform/media')
vi.mock('@/utils/fileCache/download')
vi.mock('@/utils/imageCache', () => ({ ensureImageCached: async () => '_doc/saved/a.jpg' }))

const received = (messageType: number, content: string) =>
  mapMessageRow(
    { messageId: 7, messageType, content, extraData: '{"fileName":"../trip.MOV"}' },
    { mode: 'live' },
  )

const savePicture = (url = 'https://x/a.jpg') => saveMediaToAlbum(3, received(2, url))
const saveVideo = () => saveMediaToAlbum(3, received(9, 'https://x/a'))
const file = received(8, '{"url":"https://x/a","fileName":"a.PDF"}')
const saveDocument = () => saveFileToLocal(3, file)

beforeEach(() => {
  vi.resetAllMocks()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.mocked(downloadToCache).mockImplementation(async (_, chat, id, name) => `_doc/${chat}/${id}/${name}`)
})

it.each([
  [savePicture, saveImageToAlbum, ['_doc/saved/a.jpg'], '已保存到相册'],
  [saveVideo, saveVideoToAlbum, ['_doc/3/7/video.mov'], '已保存到相册'],
  [saveDocument, viewDocument, ['_doc/3/7/file.pdf', 'a.PDF'], '已保存到手机'],
])('hands the copy to the phone (%#)', async (save, taker, file, toast) => {
  await save()
  expect([vi.mocked(taker).mock.calls, toastText()]).toEqual([[file], toast])
})

it.each([
  [savePicture, saveImageToAlbum, new Error('disk full'), '保存图片失败'],
  [saveVideo, downloadToCache, { expired: true }, '视频已过期'],
  [saveVideo, saveVideoToAlbum, new Error('disk full'), '保存视频失败'],
  [saveDocument, downloadToCache, { expired: true }, '文件已过期'],
  [saveDocument, downloadToCache, new Error('timeout'), '下载失败'],
])('says why nothing was saved (%#)', async (save, step, error, toast) => {
  vi.mocked(step).mockRejectedValue(error)
  await save()
  expect([toastText(), loadingText.value]).toEqual([toast, undefined])
})

it('never saves a file of this phone that a sender names', async () => {
  await savePicture('_doc/saved/licence.jpg')
  expect([toastText(), vi.mocked(saveImageToAlbum).mock.calls]).toEqual(['资源地址无效', []])
})

it('does not open a document whose download ends after the chat was covered', async () => {
  const chat = { conversation: { chatId: 3 } } as Chat
  const { exposed, page } = await openTestPage('/pages/message/chat', () => useDocuments(chat))
  const opening = exposed.onFileClick(file)
  page.setVisible(false)
  await opening
  expect(viewDocument).not.toHaveBeenCalled()

  page.setVisible(true)
  await exposed.onFileClick(file)
  expect(viewDocument).toHaveBeenCalledOnce()
})
