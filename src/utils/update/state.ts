import { shallowReactive } from 'vue'
import type { UpdateTextKey } from '@/domain/update/texts'
import type { AppVersionInfo } from '@/domain/update/version'

export const INSTALLED_HOT_UPDATE_KEY = 'admin_installed_hot_update_key'

/** What the prompt draws. Apart from the service, which is not part of the start-up bundle. */
export const updateState = shallowReactive({
  /** The update whose prompt is on screen. */
  offer: undefined as AppVersionInfo | undefined,
  isDownloading: false,
  /** The words on the button. */
  status: 'updateNow' as UpdateTextKey,
  percent: 0,
})

/** The prompt of a forced update stays until the app restarts. */
export function closePrompt() {
  if (!updateState.offer?.forceUpdate) updateState.offer = undefined
}
