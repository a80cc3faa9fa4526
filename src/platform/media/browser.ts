import { baseName, readFile, writeTempFile } from '../files'
import { openFileInput } from './fileInput'
import type { MediaDevice } from './types'

/** Safari starts reading a download's address some time after the click. */
const DOWNLOAD_GRACE = 30_000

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
    const href = URL.createObjectURL(await readFile(path))
    const download = path.startsWith('data:') ? 'image' : baseName(path)
    Object.assign(document.createElement('a'), { href, download }).click()
    setTimeout(() => URL.revokeObjectURL(href), DOWNLOAD_GRACE)
  },
}
