/*
 * Carries out the update that the prompt offers, either through the app store, as a downloaded
 * package or as a hot update. `startUpdate` picks the way, and the steps report through
 * `updateState`, whose status and percentage change as they go. That status also tells
 * `downloadAndInstall` how far a failed attempt had come. After each long wait the offer is
 * compared with the one in `updateState`, since the user may have closed the prompt meanwhile.
 */
import { appConfig } from '@/config'
import { downloadAddress, storeAddress } from '@/domain/update/address'
import { updateText, type UpdateTextKey } from '@/domain/update/texts'
import {
  addressOf,
  goesThroughAppStore,
  hotUpdateKeyOf,
  UpdateType,
  type AppVersionInfo,
} from '@/domain/update/version'
import { getLocale } from '@/locales'
import { showToast } from '@/platform/feedback'
import { copyFile, DOCUMENTS, releaseTempFile, removeFolder } from '@/platform/files'
import { platformName } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { openExternal } from '@/platform/system'
import { downloadFile, type TransferProgress } from '@/platform/transfer'
import { getUpdater } from '@/platform/updater'
import { pause } from '@/utils/pause'
import { closePrompt, INSTALLED_HOT_UPDATE_KEY, updateState } from './state'

const PACKAGE_FOLDER = `${DOCUMENTS}update/`
const STORE_CLOSE_DELAY_MS = 300
const RESTART_DELAY_MS = 1200

const toast = (key: UpdateTextKey) => showToast(updateText(key, getLocale()))
const setStatus = (status: UpdateTextKey, percent = 0) => Object.assign(updateState, { status, percent })

function reportFailure(key: UpdateTextKey) {
  setStatus(key)
  toast(key)
}

function showProgress({ total, percent }: TransferProgress) {
  // With no known total there is no percentage to show, so the status stays as it was.
  if (total > 0) setStatus('downloading', percent)
}

/** The prompt can be closed while its update downloads. Nothing may then interrupt what the user went back to. */
const isPutOff = (offer: AppVersionInfo) => updateState.offer !== offer

async function openAppStore(address: string) {
  const url = storeAddress(address, appConfig.baseUrl)
  if (url) {
    // Not awaited: the prompt closes after the pause even if the store has not answered, and a
    // failure still gets its toast.
    openExternal(url).catch(() => toast('appStoreOpenFailed'))
    await pause(STORE_CLOSE_DELAY_MS)
  } else {
    toast('appStoreUnavailable')
  }
  closePrompt()
}

async function installPackage(url: string, offer: AppVersionInfo) {
  const { status, tempFilePath } = await downloadFile({ url, onProgress: showProgress })
  if (status !== 200) throw new Error(`The download answered ${status}`)
  // From here on a failure counts as one of installing. A 404 throws above, with the status still
  // at the download, and so reads as `downloadFailedRetry`.
  setStatus('installing', 100)
  const path = `${PACKAGE_FOLDER}mivoland-${offer.versionCode}.apk`
  // Clears out earlier packages first, so that only the present one takes up space.
  await removeFolder(PACKAGE_FOLDER)
  await copyFile(tempFilePath, path).finally(() => releaseTempFile(tempFilePath))
  if (isPutOff(offer)) return
  await (await getUpdater()).installPackage(path)
  // The system ends the app as it installs. Still running means that the user has yet to agree, or declined.
  setStatus('updateNow')
}

async function installHotUpdate(url: string, offer: AppVersionInfo) {
  const updater = await getUpdater()
  const bundleId = await updater.downloadBundle(url, showProgress)
  setStatus('restarting', 100)
  await updater.installBundle(bundleId)
  // Stored only once the bundle is installed, so a failed attempt is offered again, and before the
  // restart, which would cut off anything after it.
  storage.set(INSTALLED_HOT_UPDATE_KEY, hotUpdateKeyOf(offer))
  await pause(RESTART_DELAY_MS)
  // Put off, it is the bundle of the next start.
  if (!isPutOff(offer)) await updater.restart()
}

async function downloadAndInstall(address: string, offer: AppVersionInfo) {
  const url = downloadAddress(address, appConfig.baseUrl)
  if (!url) return reportFailure('downloadUrlUnavailable')
  setStatus('preparingDownload')
  try {
    if (offer.updateType === UpdateType.hot) await installHotUpdate(url, offer)
    else await installPackage(url, offer)
  } catch (error) {
    console.warn('[Update] failed', error)
    // The user has left the prompt, so the failure goes to the console alone.
    if (isPutOff(offer)) return
    const wasDownloaded = updateState.status === 'installing' || updateState.status === 'restarting'
    reportFailure(wasDownloaded ? 'installFailedRetry' : 'downloadFailedRetry')
  }
}

/** The prompt's button. After a failure the prompt stays, and the button tries again. */
export async function startUpdate() {
  const { offer, isDownloading } = updateState
  if (!offer || isDownloading) return
  const address = addressOf(offer, platformName)
  // Stops a second tap, and also keeps `checkAppUpdate` from bringing a new offer while this one
  // is being installed.
  updateState.isDownloading = true
  if (goesThroughAppStore(offer, platformName)) await openAppStore(address)
  else await downloadAndInstall(address, offer)
  updateState.isDownloading = false
}
