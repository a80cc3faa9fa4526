import { Media } from '@capacitor-community/media'
import { Camera, MediaType, MediaTypeSelection, type MediaResult } from '@capacitor/camera'
import { showActionSheet } from '../feedback/prompts'
import { fromBase64, isLocalFile, toDevicePath, writeTempFile } from '../files'
import { platformName } from '../runtime'
import { platformText } from '../texts'
import { COMPRESSED_QUALITY, compressOnAndroid, toChosenFile } from './nativeFiles'
import type { ChosenMedia, MediaDevice, MediaSource } from './types'

const ALBUM = 'Mivoland'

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

/** The camera opens either for a photo or for a video, so the user is asked first. */
async function capture(): Promise<MediaResult> {
  const choice = await showActionSheet([platformText('takePhoto'), platformText('recordVideo')])
  if (choice === null) throw new Error('chooseMedia:fail cancel')
  if (choice === 0) return Camera.takePhoto({ quality: COMPRESSED_QUALITY })
  return Camera.recordVideo({ includeMetadata: true, isPersistent: false })
}

/** Android saves only into a named album; iOS takes the camera roll. */
async function albumIdentifier(): Promise<string | undefined> {
  if (platformName === 'ios') return undefined
  const find = async () => (await Media.getAlbums()).albums.find(({ name }) => name === ALBUM)
  if (!(await find())) await Media.createAlbum({ name: ALBUM })
  return (await find())?.identifier
}

async function pickImages(source: MediaSource, count: number, isCompressed: boolean) {
  if (source === 'camera') return [await Camera.takePhoto({ quality: COMPRESSED_QUALITY })]
  const { results } = await Camera.chooseFromGallery({
    allowMultipleSelection: count > 1,
    limit: count,
    quality: isCompressed ? COMPRESSED_QUALITY : 100,
  })
  // Older Android pickers ignore the limit.
  return results.slice(0, count)
}

async function saveToAlbum(method: 'savePhoto' | 'saveVideo', path: string) {
  try {
    await Media[method]({
      path: isLocalFile(path) ? await toDevicePath(path) : path,
      albumIdentifier: await albumIdentifier(),
    })
  } catch (error) {
    const isDenied = error instanceof Object && 'code' in error && error.code === 'accessDenied'
    throw isDenied ? new Error('saveToAlbum:fail auth deny') : error
  }
}

export const nativeMedia: MediaDevice = {
  async chooseImages(source, count, isCompressed) {
    const picked = await pickImages(source, count, isCompressed)
    const files = await Promise.all(picked.map((result) => toChosenFile(result, source)))
    return isCompressed ? Promise.all(files.map(compressOnAndroid)) : files
  },

  async chooseMedia(source, count) {
    if (source === 'camera') return [await toChosenMedia(await capture(), source)]
    const { results } = await Camera.chooseFromGallery({
      mediaType: MediaTypeSelection.All,
      allowMultipleSelection: count > 1,
      limit: count,
      quality: COMPRESSED_QUALITY,
      includeMetadata: true,
    })
    return Promise.all(results.slice(0, count).map((result) => toChosenMedia(result, source)))
  },

  saveImage: (path) => saveToAlbum('savePhoto', path),
  saveVideo: (path) => saveToAlbum('saveVideo', path),
}
