import { Media } from '@capacitor-community/media'
import { Camera } from '@capacitor/camera'
import { isLocalFile, toDevicePath } from '../files'
import { platformName } from '../runtime'
import { COMPRESSED_QUALITY, compressOnAndroid, toChosenFile } from './nativeFiles'
import type { MediaDevice, MediaSource } from './types'

const ALBUM = 'Mivoland'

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

export const nativeMedia: MediaDevice = {
  async chooseImages(source, count, isCompressed) {
    const picked = await pickImages(source, count, isCompressed)
    const files = await Promise.all(picked.map((result) => toChosenFile(result, source)))
    return isCompressed ? Promise.all(files.map(compressOnAndroid)) : files
  },

  async saveImage(path) {
    await Media.savePhoto({
      path: isLocalFile(path) ? await toDevicePath(path) : path,
      albumIdentifier: await albumIdentifier(),
    })
  },
}
