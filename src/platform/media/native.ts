import { Media } from '@capacitor-community/media'
import {
  Camera,
  CameraResultType,
  CameraSource,
  MediaType,
  MediaTypeSelection,
  type MediaResult,
} from '@capacitor/camera'
import { showToast, withLoading } from '../feedback/notices'
import { showActionSheet } from '../feedback/prompts'
import { fromBase64, isLocalFile, toDevicePath, writeTempFile } from '../files'
import { platformName } from '../runtime'
import { platformText, type TextName } from '../texts'
import { takeFirst, READING_TIME_MS } from './limit'
import { findLostPhoto, withCameraNoted } from './lostPhoto'
import {
  COMPRESSED_QUALITY,
  compressOnAndroid,
  removeIfOurs,
  toChosenFile,
  type NativeFile,
} from './nativeFiles'
import type { ChosenMedia, MediaDevice, MediaSource } from './types'

const ALBUM = 'Mivoland'
/** Hardly told from the original, at a fraction of what 100 would weigh. */
const FULL_QUALITY = 96

async function toChosenMedia(result: MediaResult, source: MediaSource): Promise<ChosenMedia> {
  const file = await toChosenFile(result, source)
  if (result.type !== MediaType.Video) return { ...(await compressOnAndroid(file)), type: '' }
  const { thumbnail, metadata } = result
  const [width = 0, height = 0] = metadata?.resolution?.split('x').map(Number) ?? []
  const thumbFilePath = thumbnail
    ? await writeTempFile(fromBase64(thumbnail, 'image/jpeg'), 'poster.jpg')
    : ''
  return { ...file, type: '', video: { duration: metadata?.duration ?? 0, width, height, thumbFilePath } }
}

const takePhoto = (waitsFor?: unknown) =>
  withCameraNoted(waitsFor, () => Camera.takePhoto({ quality: COMPRESSED_QUALITY }))

/** The camera opens either for a photo or for a video, so the user is asked first. */
async function capture(): Promise<MediaResult> {
  const choice = await showActionSheet([platformText('takePhoto'), platformText('recordVideo')])
  if (choice === null) throw new Error('chooseMedia:fail cancel')
  if (choice === 0) return takePhoto()
  return Camera.recordVideo({ includeMetadata: true, isPersistent: false })
}

/** Android saves only into a named album; iOS takes the camera roll. */
async function albumIdentifier(): Promise<string | undefined> {
  if (platformName === 'ios') return undefined
  const find = async () => (await Media.getAlbums()).albums.find(({ name }) => name === ALBUM)
  if (!(await find())) await Media.createAlbum({ name: ALBUM })
  return (await find())?.identifier
}

/**
 * The web view has no decoder for HEIC. Android itself has one, and these older calls of the plug-in hand
 * over what it decodes as JPEG; `chooseFromGallery` hands over the file as it is, with only a small preview.
 */
async function pickAsJpeg(count: number, quality: number) {
  if (count > 1) return (await Camera.pickImages({ limit: count, quality })).photos
  return [await Camera.getPhoto({ source: CameraSource.Photos, resultType: CameraResultType.Uri, quality })]
}

async function pickPictures(count: number, quality: number): Promise<NativeFile[]> {
  if (platformName === 'android') {
    // The picker closes before its pictures are converted.
    const photos = await withLoading(undefined, () => pickAsJpeg(count, quality))
    return photos.map(({ path }) => ({ uri: path }))
  }
  return (await Camera.chooseFromGallery({ allowMultipleSelection: count > 1, limit: count, quality }))
    .results
}

function dropCopies(files: NativeFile[]) {
  for (const { uri = '' } of files) void removeIfOurs(uri, 'album')
}

/**
 * Where the album hides its files' names, Android copies all that were chosen to one file, which holds the last.
 * The user is told to choose them one by one.
 */
function refuseSharedFile(picked: NativeFile[]) {
  if (new Set(picked.map(({ uri }) => uri)).size === picked.length) return
  dropCopies(picked)
  showToast(platformText('chooseSingly'), { duration: READING_TIME_MS })
  throw new Error('chooseMedia:fail cancelled, several results share one file')
}

function takePicked<File extends NativeFile>(picked: File[], count: number): File[] {
  refuseSharedFile(picked)
  dropCopies(picked.slice(count))
  return takeFirst(picked, count)
}

/** What a user has closed to the app, by the code of the refusal. */
const closed: Record<string, TextName> = {
  accessDenied: 'allowAlbum',
  'OS-PLUG-CAMR-0003': 'allowCamera',
  'OS-PLUG-CAMR-0005': 'allowAlbum',
}

/** Tells the user what to open. */
function explainRefusal(error: unknown): never {
  const text = error instanceof Object && 'code' in error && closed[String(error.code)]
  if (!text) throw error
  showToast(platformText(text), { duration: READING_TIME_MS })
  throw new Error('media:fail cancelled, the user has closed it to the app')
}

const DOUBLE_TAP_MS = 2000
let openedAt = -Infinity

/**
 * The plug-in remembers its latest call alone: after a double tap the first would never be answered. A later tap
 * goes through, since an album that is merely swiped away may not answer either.
 */
async function ignoringDoubleTap<Result>(choose: () => Promise<Result>): Promise<Result> {
  if (performance.now() - openedAt < DOUBLE_TAP_MS)
    throw new Error('chooseMedia:fail cancelled, the camera or the album is opening')
  openedAt = performance.now()
  try {
    return await choose().catch(explainRefusal)
  } finally {
    openedAt = -Infinity
  }
}

async function saveToAlbum(method: 'savePhoto' | 'saveVideo', given: string) {
  const path = isLocalFile(given) ? await toDevicePath(given) : given
  const save = async () => Media[method]({ path, albumIdentifier: await albumIdentifier() })
  await save().catch(explainRefusal)
}

export const nativeMedia: MediaDevice = {
  async chooseImages(source, count, { isCompressed, waitsFor }) {
    if (source === 'camera') {
      const photo = await toChosenFile(await ignoringDoubleTap(() => takePhoto(waitsFor)), source)
      return [isCompressed ? await compressOnAndroid(photo) : photo]
    }
    const quality = isCompressed ? COMPRESSED_QUALITY : FULL_QUALITY
    const picked = await ignoringDoubleTap(() => pickPictures(count, quality))
    return Promise.all(takePicked(picked, count).map((file) => toChosenFile(file, source)))
  },

  async chooseMedia(source, count) {
    if (source === 'camera') return [await toChosenMedia(await ignoringDoubleTap(capture), source)]
    const options = {
      mediaType: MediaTypeSelection.All,
      allowMultipleSelection: count > 1,
      limit: count,
      quality: COMPRESSED_QUALITY,
      includeMetadata: true,
    }
    const { results } = await ignoringDoubleTap(() => Camera.chooseFromGallery(options))
    return Promise.all(takePicked(results, count).map((result) => toChosenMedia(result, source)))
  },

  findLostPhoto,
  saveImage: (path) => saveToAlbum('savePhoto', path),
  saveVideo: (path) => saveToAlbum('saveVideo', path),
}
