import { baseName, readFile, releaseTempFile } from '../files'
import { saveToDownloads } from '../files/download'
import { downloadFile } from '../transfer'
import type { Updater } from './types'

/** A browser can pass a package on to its downloads, but it runs only the bundle that its host serves. */
export const browserUpdater: Updater = {
  installPackage: async (path) => saveToDownloads(await readFile(path), baseName(path)),
  async downloadBundle(url, onProgress) {
    const { status, tempFilePath } = await downloadFile({ url, onProgress })
    if (status !== 200) throw new Error(`The download answered ${status}`)
    return tempFilePath
  },
  async installBundle(path) {
    releaseTempFile(path)
    throw new Error('A browser cannot install a web bundle')
  },
  restart: async () => location.reload(),
  async confirmRunningBundle() {},
}
