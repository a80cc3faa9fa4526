import { FileOpener } from '@capacitor-community/file-opener'
import { Share } from '@capacitor/share'
import { FilePicker } from '@capawesome/capacitor-file-picker'
import { baseName, copyFile, removeFile, toDevicePath } from '../files'
import { TEMPORARY } from '../files/paths'
import { isCancelled } from '../media'
import { platformName } from '../runtime'
import type { DocumentDesk } from './types'

export const nativeDesk: DocumentDesk = {
  async choose(types) {
    // Only Android's chooser filters reliably by MIME type.
    const filter = platformName === 'android' && types.length > 0 ? { types } : {}
    try {
      const [file] = (await FilePicker.pickFiles({ ...filter, limit: 1 })).files
      return file && { path: file.path ?? '', name: file.name, size: file.size, type: file.mimeType }
    } catch (error) {
      if (isCancelled(error)) return undefined
      throw error
    }
  },
  view: async (path) => FileOpener.open({ filePath: await toDevicePath(path) }),
  openAs: async (path, contentType) =>
    FileOpener.open({ filePath: await toDevicePath(path), contentType, openWithDefault: false }),
  async share(path) {
    // Android lets other apps read the cache folder only; the system tidies it.
    const copy = TEMPORARY + baseName(path)
    await removeFile(copy)
    await copyFile(path, copy)
    await Share.share({ files: [await toDevicePath(copy)] }).catch((error: unknown) => {
      if (!isCancelled(error)) throw error
    })
  },
}
