import { baseName, readFile, writeTempFile } from '../files'
import { saveToDownloads } from '../files/download'
import { openFileInput } from './fileInput'
import type { MediaDevice } from './types'

export const browserMedia: MediaDevice = {
  async chooseImages(source, count) {
    const capture = source === 'camera'
    const files = await openFileInput({ accept: 'image/*', capture, multiple: !capture && count > 1 })
    if (files.length === 0) throw new Error('chooseImage:fail cancel')
    return Promise.all(
      files.slice(0, count).map(async (file) => {
        return { path: await writeTempFile(file, file.name), name: file.name, size: file.size }
      }),
    )
  },

  /** A browser has no album: the picture is downloaded. */
  async saveImage(path) {
    saveToDownloads(await readFile(path), path.startsWith('data:') ? 'image' : baseName(path))
  },
}
