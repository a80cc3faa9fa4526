import { baseName, readFile, writeTempFile } from '../files'
import { saveToDownloads } from '../files/download'
import { openFileInput } from '../media/fileInput'
import type { DocumentDesk } from './types'

/** Never opened in a tab, where someone else's HTML or SVG would run with the app's origin. */
const download = async (path: string, name?: string) =>
  saveToDownloads(await readFile(path), name || baseName(path))

export const browserDesk: DocumentDesk = {
  async choose(types) {
    const [file] = await openFileInput({ accept: types.join(',') })
    if (!file) return undefined
    return { path: await writeTempFile(file, file.name), name: file.name, size: file.size, type: file.type }
  },
  view: download,
  openAs: (path) => download(path),
  share: download,
}
