import type { Ref } from 'vue'
import { useUnsentFiles } from '@/composables/form/useUnsentFiles'
import { isHeic } from '@/domain/files/objectStore'
import { chosenItem, photoExtension, type UploadItem } from '@/domain/upload/items'
import { spaced, tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { baseName } from '@/platform/files'
import { chooseImages, isCancelled, type ChosenFile, type MediaSource } from '@/platform/media'
import { useUserStore } from '@/store'
import { nowText } from '@/utils/clock'
import { createLocalId } from '@/utils/common'
import type { UnsentFile } from '@/utils/upload/unsentFiles'
import { logFailure, logStage } from '@/utils/watermark/log'
import { preparePhoto } from '@/utils/watermark/preparePhoto'
import { discardPhotoFile } from '@/utils/watermark/stamp'

export interface PhotoSettings {
  /** The word for the folder in the object store. */
  formType: string
  limit: number
  isWater: boolean
  /** The watermark also covers the picture itself, as identity documents need. */
  isTranWater: boolean
  isCompress: boolean
  /** What the form calls this field: a photo that the app was closed behind finds its way back by it. */
  field?: string
}

const MAX_PER_CHOICE = 9

/** Adds chosen photos as tiles and prepares them in order, calling `onReady` after each. */
export function usePhotoChoice(items: Ref<UploadItem[]>, settings: PhotoSettings, onReady: () => unknown) {
  const user = useUserStore()

  function toItem({ path, name, unprepared, taken, place }: UnsentFile) {
    const id = createLocalId('upload')
    const fileName = baseName(name || path)
    const key = `images/${settings.formType}/${user.name}-${id}${photoExtension(fileName)}`
    return { ...chosenItem(id, path, fileName), key, unprepared, taken, place }
  }

  /** What the stamp has to say stays that of the choice. */
  const toUnsentFile = (item: UploadItem, place: number): UnsentFile => ({
    path: item.previewUrl,
    name: item.fileName,
    unprepared: item.unprepared,
    taken: item.taken ?? { timeText: nowText(), nickname: user.nick },
    place,
  })

  function failureText(error: unknown, { fileName }: UploadItem) {
    const isUndecodable = error instanceof DOMException
    if (isUndecodable && isHeic(fileName)) return tr('不支持HEIC，请选JPG')
    // What the decoder says of a broken picture would mean nothing to the user.
    const message = error instanceof Error && !isUndecodable && error.message
    return message || tr('图片处理失败')
  }

  async function prepare(item: UploadItem, source: MediaSource) {
    const { isWater, isTranWater, isCompress } = settings
    try {
      const options = { source, nickname: user.nick, ...item.taken, isWater, isTranWater, isCompress }
      const path = await preparePhoto(item.previewUrl, options)
      if (!items.value.includes(item)) return discardPhotoFile(path)
      logStage('prepare-app-image:watermark:success', { path })
      Object.assign(item, { previewUrl: path, status: 'waiting', unprepared: undefined })
      onReady()
    } catch (error) {
      logFailure('prepare-app-image:error', error)
      Object.assign(item, { status: 'error', errorMessage: failureText(error, item) })
    }
  }

  /** Those that need it, in order; also a second time, since none goes up without the stamp it lacks. */
  async function preparePhotos(chosen: UploadItem[]) {
    for (const item of chosen)
      Object.assign(item, { status: item.unprepared ? 'processing' : 'waiting', errorMessage: '' })
    // An earlier run of the app may have prepared some.
    onReady()
    for (const item of chosen) {
      if (item.unprepared && items.value.includes(item)) await prepare(item, item.unprepared)
    }
  }

  function onChooserFailure(error: unknown): ChosenFile[] {
    if (!isCancelled(error)) {
      logFailure('choose-image:error', error)
      showToast(tr('选择图片失败'), { mask: true })
    }
    return []
  }

  async function chooseImage(source: MediaSource) {
    const room = settings.limit - items.value.length
    if (room <= 0) return showToast(spaced(tr('图片最多上传'), settings.limit, tr('张')), { mask: true })
    logStage('choose-image:start', { source, room })
    const options = source === 'camera' ? { waitsFor: placeOfPhoto() } : {}
    const files = await chooseImages(source, Math.min(room, MAX_PER_CHOICE), options).catch(onChooserFailure)
    await add(files.map((file) => toItem({ ...file, unprepared: source })))
  }

  function add(chosen: ReturnType<typeof toItem>[]) {
    for (const { place = items.value.length, ...item } of chosen) items.value.splice(place, 0, item)
    return preparePhotos(items.value.filter(({ id }) => chosen.some((item) => item.id === id)))
  }

  const placeOfPhoto = useUnsentFiles(
    settings.field,
    () => items.value.flatMap((item, place) => (item.url ? [] : toUnsentFile(item, place))),
    (left) => add(left.map(toItem)),
  )

  return { chooseImage, preparePhotos }
}
