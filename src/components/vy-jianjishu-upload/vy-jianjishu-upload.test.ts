/*
 * Mounts the uploader on a given list, clicks its buttons and reads the events and toasts that
 * follow. The files and media modules run for real under spies, while the upload itself is
 * replaced, so the checks of size and content are exercised without a server. Most tests go
 * through takePhotos, which stands in for the camera.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { texts } from '@/plugins/texts'
import { releaseTempFile, writeTempFile } from '@/platform/files'
import { chooseImages } from '@/platform/media'
import { TransferError } from '@/platform/transfer'
import { toastText } from '@/testing/testPage'
import { uploadLocalFile } from '@/utils/upload/localUpload'
import VyJianjishuUpload from './vy-jianjishu-upload.vue'

vi.mock('@/platform/files', { spy: true })
vi.mock('@/platform/media', { spy: true })
vi.mock('@/utils/upload/localUpload')

/**
 * 3 × 1024 × 1024 bytes. The tests take a file of exactly this size as allowed and one byte more
 * as too large.
 */
const LIMIT = 3_145_728
const photos = (count: number) => Array.from({ length: count }, (_, index) => `${index}.jpg`)

beforeEach(() => {
  vi.clearAllMocks()
  // Releasing does nothing here; the tests just count its calls.
  vi.mocked(releaseTempFile).mockImplementation(() => {})
  vi.mocked(uploadLocalFile).mockImplementation(async ({ fileName = '', dir }) => {
    // This one name makes an upload fail, so a test can place the failure anywhere in a batch.
    if (fileName === 'broken.jpg') throw new Error('存储已满')
    return { url: `${dir}/${fileName}`, key: '', host: '', response: null }
  })
})

const open = (fileList: string[]) =>
  mount(VyJianjishuUpload, {
    props: { fileList },
    global: { plugins: [texts], stubs: { VyImageLoading: true } },
  })

/**
 * Each size is merely claimed: the file written holds the six bytes of a GIF header, or nothing
 * when the size is 0. Gives the events emitted, or undefined if there were none.
 */
async function takePhotos(fileList: string[], sizes: Record<string, number>) {
  const toFile = async ([name, size]: [string, number]) => {
    return { name, size, path: await writeTempFile(new Blob(size ? ['GIF89a'] : []), name) }
  }
  vi.mocked(chooseImages).mockResolvedValue(await Promise.all(Object.entries(sizes).map(toFile)))
  const uploader = open(fileList)
  await uploader.get('button').trigger('click')
  await flushPromises()
  return uploader.emitted('on-success')
}

it.each([
  [LIMIT + 1, '单个文件不能超过3MB'],
  [0, '文件为空或已损坏'],
])(
  'hands over the accepted files together, and says why one of %i bytes is missing',
  async (size, reason) => {
    const added = await takePhotos([], { 'a.jpg': LIMIT, 'b.jpg': size, 'c.png': 1 })
    // The outer list holds the events, the next one the arguments of the single event, and the
    // inner one both addresses: a.jpg and c.png arrive in one go, without b.jpg.
    expect(added).toEqual([[['images/accident/jianjishu/a.jpg', 'images/accident/jianjishu/c.png']]])
    expect(toastText()).toBe(reason)
  },
)

it('drops the whole batch when one upload fails, and keeps no copy', async () => {
  expect(await takePhotos([], { 'a.jpg': 1, 'broken.jpg': 1, 'c.jpg': 1 })).toBeUndefined()
  expect(toastText()).toBe('存储已满')
  // The first file is sent and the second fails, so the third is not tried; the copies of all
  // three are released even so.
  expect(uploadLocalFile).toHaveBeenCalledTimes(2)
  expect(releaseTempFile).toHaveBeenCalledTimes(3)
})

it('says what has become of an upload that was cut off in the language of the app', async () => {
  vi.mocked(uploadLocalFile).mockRejectedValueOnce(new TransferError('Network Error'))
  await takePhotos([], { 'a.jpg': 1 })
  expect(toastText()).toBe('连接失败，请检查网络')
})

it('asks for no more photos than there is room for', async () => {
  await takePhotos([...photos(7), ''], {})
  await takePhotos(photos(9), {})
  // Seven photos and a blank entry leave 9 − 7 = 2 places, as the blank takes none. The full list
  // of nine adds no second call.
  expect(vi.mocked(chooseImages).mock.calls).toEqual([['camera', 2, { isCompressed: true }]])
  expect(toastText()).toBe('图片最多上传9张')
})

it.each([
  ['no permission', '选择图片失败'],
  ['cancel', undefined],
])('says of a camera that gives no photo (%s): %s', async (reason, text) => {
  // The real isCancelled judges the message, so "cancel" has to pass without a toast.
  vi.mocked(chooseImages).mockRejectedValueOnce(new Error(reason))
  await open([]).get('button').trigger('click')
  await flushPromises()
  expect(toastText()).toBe(text)
})

it('counts a removed entry among those on show', async () => {
  const uploader = open(['a.jpg', '', 'b.jpg'])
  await uploader.findAll('button').at(-1)?.trigger('click')
  // The blank entry is not drawn, so b.jpg is at index 1 of what is shown, though at 2 in the list
  // passed in.
  expect(uploader.emitted('on-remove')).toEqual([[1]])
})
