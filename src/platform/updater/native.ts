/*
 * Installs packages and web bundles through device plug-ins. A bundle is known by the id that
 * `downloadBundle` makes up and returns; `installBundle` takes that id, not a path, and sets it
 * for the next start, which `restart` brings about at once.
 */
import { FileOpener } from '@capacitor-community/file-opener'
import { LiveUpdate } from '@capawesome/capacitor-live-update'
import { toDevicePath, uniqueName } from '../files'
import { toProgress } from '../transfer/types'
import type { Updater } from './types'

export const nativeUpdater: Updater = {
  installPackage: async (path) =>
    FileOpener.open({
      filePath: await toDevicePath(path),
      contentType: 'application/vnd.android.package-archive',
    }),

  async downloadBundle(url, onProgress) {
    // The plug-in refuses an id that it has seen, which would spoil a retry.
    const bundleId = uniqueName()
    const listener = await LiveUpdate.addListener(
      'downloadBundleProgress',
      ({ downloadedBytes, totalBytes }) => onProgress(toProgress(downloadedBytes, totalBytes)),
    )
    // Removed on failure too, or a retry would report its progress twice.
    await LiveUpdate.downloadBundle({ url, bundleId }).finally(() => listener.remove())
    return bundleId
  },

  installBundle: (bundleId) => LiveUpdate.setNextBundle({ bundleId }),
  restart: () => LiveUpdate.reload(),
  async confirmRunningBundle() {
    await LiveUpdate.ready()
  },
}
