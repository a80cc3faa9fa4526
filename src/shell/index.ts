import { watch } from 'vue'
import { featureFlags } from '@/config'
import { getTopPage } from '@/platform/pages'
import { isAppVisible, onAppHide, onAppShow } from '@/platform/system'
import { confirmRunningBundle } from './deviceServices'
import { createShell } from './lifecycle'
import { loadMessaging } from './messaging'

async function launch() {
  void confirmRunningBundle()
  const shell = createShell(featureFlags.isFeatureEnabled('im') ? await loadMessaging() : undefined)
  shell.onLaunch()
  if (isAppVisible()) shell.onShow()
  onAppShow(shell.onShow)
  onAppHide(shell.onHide)
}

/** The shell launches once the first page is drawn, so that nothing it loads or asks for holds that page up. */
export function startShell() {
  watch(getTopPage, () => setTimeout(launch), { once: true, flush: 'post' })
}
