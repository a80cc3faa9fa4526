import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { h, reactive, ref } from 'vue'
import { saveFormKey } from '@/composables/form/saveFormContext'
import { formatDate } from '@/domain/dates'
import { getFileInfo, writeTempFile } from '@/platform/files'
import { chooseImages, findLostPhoto } from '@/platform/media'
import { uploadLocalFile } from '@/utils/upload'
import { preparePhoto } from '@/utils/watermark/preparePhoto'
import VyFileUpload from './vy-file-upload.vue'

vi.mock('@/locales', () => ({ t: String, tr: String }))
vi.mock('@/store', () => ({ useUserStore: () => ({ name: 'driver', nick: '田中' }) }))
vi.mock('@/platform/media', () => ({
  chooseImages: vi.fn(),
  findLostPhoto: vi.fn(),
  isCancelled: () => false,
}))
vi.mock('@/utils/upload', () => ({ uploadLocalFile: vi.fn() }))
vi.mock('@/utils/watermark/preparePhoto', () => ({ preparePhoto: vi.fn() }))
vi.mock('@/utils/watermark/log')

const global = { mocks: { $t: String, $tr: String }, stubs: { VyImageLoading: true } }

function mountForm(photos: string[] = [], { takesPhotos = true } = {}) {
  const form = reactive({ photos, remark: '', redraws: 0 })
  const listeners = {
    onOnSuccess: (urls: string[]) => takesPhotos && form.photos.push(...urls),
    onOnRemove: (index: number) => form.photos.splice(index, 1),
    onVnodeUpdated: () => form.redraws++,
  }
  const view = mount(
    () => h('div', [form.remark, h(VyFileUpload, { fileList: form.photos, ...listeners })]),
    { global },
  )
  async function tap(text: string, position = 0) {
    await view
      .findAll('button')
      .filter((button) => button.text() === text)
      [position]?.trigger('click')
    await flushPromises()
  }
  async function choose(...names: string[]) {
    const toFile = async (name: string) => ({ name, size: 0, path: await writeTempFile(new Blob(), name) })
    const files = await Promise.all(names.map(toFile))
    vi.mocked(chooseImages).mockResolvedValue(files)
    await tap('common.album')
    return files.map(({ path }) => path)
  }
  return { form, view, tap, choose, tiles: () => view.findAll('li').map((tile) => tile.text()) }
}

beforeEach(() => {
  vi.mocked(preparePhoto)
    .mockReset()
    .mockImplementation(() => writeTempFile(new Blob(), 'stamped.jpg'))
  vi.mocked(uploadLocalFile)
    .mockReset()
    .mockImplementation(async ({ fileName }) => ({
      url: `https://s/${fileName}`,
      key: '',
      host: '',
      response: {},
    }))
})

it("deletes by the position in the form's field, not among the tiles", async () => {
  const { form, tap, tiles } = mountForm([
    'https://s/a,https://s/b',
    'https://s/a',
    'https://s/c',
    'https://s/d',
  ])
  expect(tiles()).toHaveLength(4)
  await tap('删除', 3)
  expect(form.photos).toEqual(['https://s/a,https://s/b', 'https://s/a', 'https://s/c'])
})

it('drops the tile of a photo that the form took and dropped, but not one that it never took', async () => {
  const taking = mountForm()
  await taking.choose('a.jpg')
  expect(taking.tiles()).toEqual(['删除'])
  taking.form.photos = []
  await flushPromises()
  expect(taking.tiles()).toEqual([])

  const refusing = mountForm([], { takesPhotos: false })
  await refusing.choose('a.jpg')
  refusing.form.photos = ['https://s/other']
  await flushPromises()
  expect(refusing.tiles()).toEqual(['删除', ''])
})

it('stamps a photo again when it is retried, and never sends it without', async () => {
  const failure = new Error('watermark output missing (png)')
  vi.mocked(preparePhoto).mockRejectedValueOnce(failure).mockRejectedValueOnce(failure)
  const { form, tap, choose, tiles } = mountForm()
  const [chosen] = await choose('a.jpg')
  expect(tiles()).toEqual(['watermark output missing (png)重试'])
  await tap('重试失败项')
  expect(uploadLocalFile).not.toHaveBeenCalled()
  await tap('重试')
  expect(vi.mocked(preparePhoto).mock.calls.map(([path]) => path)).toEqual([chosen, chosen, chosen])
  expect(vi.mocked(uploadLocalFile).mock.lastCall?.[0].filePath).not.toBe(chosen)
  expect(form.photos).toEqual(['https://s/a.jpg'])
})

it('says what to do about a photo in a format that cannot be read here', async () => {
  vi.mocked(preparePhoto).mockRejectedValueOnce(new DOMException('The source image could not be decoded.'))
  const { choose, tiles } = mountForm()
  await choose('IMG_1.HEIC')
  expect(tiles()).toEqual(['不支持HEIC，请选JPG重试'])
})

it('sends one photo at a time and tells how far they are', async () => {
  vi.mocked(uploadLocalFile).mockImplementation(() => new Promise(() => {}))
  const { view, choose, tiles } = mountForm()
  await choose('a.jpg', 'b.jpg')
  async function report(percent: number) {
    const [request] = vi.mocked(uploadLocalFile).mock.lastCall ?? []
    request?.onProgress?.({ percent, totalBytesSent: 0, totalBytesExpectedToSend: 0 })
    await flushPromises()
  }
  await report(40)
  await report(6)
  expect(tiles()).toEqual(['40%', '等待上传'])
  expect(view.text()).toContain('正在上传 1 张图片当前平均进度 20% · 剩余 1 张待上传')
  await report(99)
  expect(tiles()[0]).toBe('上传中...')
})

it('goes on without a stalled photo once it is removed, and ignores its late arrival', async () => {
  let arrive = () => {}
  vi.mocked(uploadLocalFile).mockReturnValueOnce(
    new Promise(
      (resolve) => (arrive = () => resolve({ url: 'https://s/a', key: '', host: '', response: {} })),
    ),
  )
  const { form, view, choose } = mountForm()
  await choose('a.jpg', 'b.jpg')
  await view.get('[aria-label="移除"]').trigger('click')
  await flushPromises()
  expect(form.photos).toEqual(['https://s/b.jpg'])
  arrive()
  await flushPromises()
  expect(form.photos).toEqual(['https://s/b.jpg'])
})

it('offers no more photos than there is room for', async () => {
  const { view, choose } = mountForm(Array.from({ length: 10 }, (_, n) => `https://s/${n}`))
  await choose('a.jpg', 'b.jpg')
  expect(chooseImages).toHaveBeenLastCalledWith('album', 2, {})
  expect(view.text()).not.toContain('common.album')
})

it('frees the chosen file once stamped, and the stamped one with the page', async () => {
  const { view, choose } = mountForm()
  const [chosen = ''] = await choose('a.jpg')
  const stamped = vi.mocked(uploadLocalFile).mock.lastCall?.[0].filePath ?? ''
  expect(await getFileInfo(chosen)).toBeUndefined()
  expect(await getFileInfo(stamped)).toBeDefined()
  view.unmount()
  await flushPromises()
  expect(await getFileInfo(stamped)).toBeUndefined()
})

it('stamps a photo that the app was closed behind with the time and the name of its taking', async () => {
  const takenAt = Date.now() - 3_600_000
  const place = { draftKey: 'fine-1', field: 'finePhoto', nickname: '佐藤' }
  vi.mocked(findLostPhoto).mockImplementation(async (keep) =>
    keep({ path: '_tmp/a', name: 'a', size: 1, takenAt, waitsFor: place }),
  )
  const draft = { key: () => 'fine-1', resumedKey: ref('fine-1'), save: () => {} }
  for (const field of ['other', 'finePhoto']) {
    mount(VyFileUpload, {
      props: { field },
      global: { ...global, provide: { [saveFormKey as symbol]: { draft } } },
    })
    await flushPromises()
  }
  const taken = { source: 'camera', nickname: '佐藤', timeText: formatDate(new Date(takenAt), true) }
  expect(vi.mocked(preparePhoto).mock.calls).toEqual([['_tmp/a', expect.objectContaining(taken)]])
})

it('is not redrawn by a keystroke in its form', async () => {
  const { form, view } = mountForm(['https://s/a'])
  form.remark = 'typed'
  await flushPromises()
  expect(view.text()).toContain('typed')
  expect(form.redraws).toBe(0)
})
