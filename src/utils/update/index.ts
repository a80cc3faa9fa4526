/*
 * Looks for a newer version of the app and, after a short delay, puts it into `updateState` as an
 * offer. `findUpdate` filters the server's answer; `checkAppUpdate` then makes sure that neither
 * an open prompt nor a running download is disturbed.
 */
import { checkUpdate } from '@/api/versionApi'
import { appConfig } from '@/config'
import {
  addressOf,
  hotUpdateKeyOf,
  normalizeVersionInfo,
  promptKeyOf,
  type AppVersionInfo,
} from '@/domain/update/version'
import { manifest } from '@/manifest'
import { platformName } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { getUpdater } from '@/platform/updater'
import { getTenantId } from '@/utils/auth'
import { bodyCode, isSuccessCode } from '@/utils/request'
import { INSTALLED_HOT_UPDATE_KEY, updateState } from './state'

const PROMPT_DELAY_MS = 1500

let isChecking = false
let lastPromptedKey = ''
let waitingPrompt: ReturnType<typeof setTimeout> | undefined

const isBusy = () => Boolean(updateState.offer) || updateState.isDownloading

async function findUpdate(): Promise<AppVersionInfo | undefined> {
  const reply = await checkUpdate(
    { appType: 'admin', versionCode: manifest.versionCode, platform: platformName },
    { tenantId: getTenantId() || appConfig.defaultTenantId },
  )
  const info = isSuccessCode(bodyCode(reply)) ? normalizeVersionInfo(reply.data) : undefined
  if (!info || info.versionCode <= manifest.versionCode || !addressOf(info, platformName)) return undefined
  const hotKey = hotUpdateKeyOf(info)
  // A hot update whose key was stored at its installation is held back here; the version test
  // above would let it through again.
  return hotKey && hotKey === storage.getText(INSTALLED_HOT_UPDATE_KEY) ? undefined : info
}

/** Asks the server for a newer version and prompts for it, once in a run. Never rejects. */
async function checkAppUpdate() {
  if (isChecking || isBusy()) return
  isChecking = true
  try {
    const offer = await findUpdate()
    // Asked again because a prompt or a download may have begun while the server was answering.
    if (!offer || isBusy() || promptKeyOf(offer) === lastPromptedKey) return
    // Noted before the delay: until the timer fires `offer` is still empty, so only this key stops
    // a second check from prompting for the same update.
    lastPromptedKey = promptKeyOf(offer)
    clearTimeout(waitingPrompt)
    waitingPrompt = setTimeout(
      () => Object.assign(updateState, { offer, status: 'updateNow' }),
      PROMPT_DELAY_MS,
    )
  } catch (error) {
    console.warn('[Update] check failed', error)
  } finally {
    isChecking = false
  }
}

export const update = {
  checkAppUpdate,
  confirmRunningBundle: async () => (await getUpdater()).confirmRunningBundle(),
}
