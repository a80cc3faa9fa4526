import { Media } from '@capacitor-community/media'
import { Camera, type MediaResult } from '@capacitor/camera'
import { baseName, copyFile, getFileInfo, isLocalFile, tempPath, toDevicePath } from '../files'
import { platformName } from '../runtime'
import type { ChosenFile, MediaDevice } from './types'

const ALBUM = 'Mivoland'
const COMPRESSED_QUALITY = 80

/** A copy of our own, so that releasing it can never touch the user's original. */
async function toChosenFile({ uri = '' }: MediaResult): Promise<ChosenFile> {
  const name = baseName(uri)
  const path = tempPath(name)
  await copyFile(uri, path)
  return { path, name, size: (await getFileInfo(path))?.size ?? 0 }
}

/** Android saves only into a named album; iOS takes the camera roll. */
async function albumIdentifier(): Promise<string | undefined> {
  if (platformName === 'ios') return undefined
  const find = async () => (await Media.getAlbums()).albums.find(({ name }) => name === ALBUM)
  if (!(await find())) await Media.createAlbum({ name: ALBUM })
  return (await find())?.identifier
}

export const nativeMedia: MediaDevice = {
  async chooseImages(source, count, isCompressed) {
    if (source === 'camera') {
      return [await toChosenFile(await Camera.takePhoto({ quality: COMPRESSED_QUALITY }))]
    }
    const { results } = await Camera.chooseFromGallery({
      allowMultipleSelection: count > 1,
      limit: count,
      quality: isCompressed ? COMPRESSED_QUALITY : 100,
    })
    // Older Android pickers ignore the limit.
    return Promise.all(results.slice(0, count).map(toChosenFile))
  },

  async saveImage(path) {
    await Media.savePhoto({
      path: isLocalFile(path) ? await toDevicePath(path) : path,
      albumIdentifier: await albumIdentifier(),
    })
  },
}
