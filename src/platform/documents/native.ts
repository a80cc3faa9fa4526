import { FileOpener } from '@capacitor-community/file-opener'
import { Share } from '@capacitor/share'
import { FilePicker } from '@capawesome/capacitor-file-picker'
import { baseName, copyFile, removeFile, toDevicePath } from '../files'
import { TEMPORARY } from '../files/paths'
import { isCancelled } from '../media'
import { toChosenFile } from '../media/nativeFiles'
import { platformName } from '../runtime'
import type { DocumentDesk } from './types'

export const nativeDesk: DocumentDesk = {
  async choose(types) {
    // Only Android's chooser filters reliably by MIME type.
    const filter = platformName === 'android' && types.length > 0 ? { types } : {}
    try {
      const [file] = (await FilePicker.pickFiles({ ...filter, limit: 1 })).files
      if (!file) return undefined
      const { path: uri = '', name, size, mimeType: type } = file
      // There the picker leaves a copy in a folder of its own, which nobody would empty.
      const path = platformName === 'ios' ? (await toChosenFile({ uri }, 'album')).path : uri
      return { path, name, size, type }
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
