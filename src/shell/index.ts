/*
 * Starts the shell in two stages. The release watch and the clearing of another user's caches
 * begin at once, while `launch` waits for a first page and then for an idle moment. It builds the
 * shell, with messaging only if the `im` feature is on, and ties it to the app's show and hide
 * events.
 */
import { watch } from 'vue'
import { featureFlags } from '@/config'
import { watchForNewRelease } from '@/platform/newRelease'
import { keepFieldInSight } from '@/platform/keyboard/field'
import { getTopPage } from '@/platform/pages'
import { isNative } from '@/platform/runtime'
import { isAppVisible, onAppHide, onAppShow } from '@/platform/system'
import { clearCachesForEachNewUser } from './cacheOwner'
import { confirmRunningBundle } from './deviceServices'
import { createShell } from './lifecycle'
import { loadMessaging } from './messaging'

async function launch() {
  keepFieldInSight()
  void import('@/platform/feedback/doubleTaps').then(({ guardDoubleTaps }) => guardDoubleTaps())
  void confirmRunningBundle()
  if (isNative) void import('@/utils/upload/unsentFiles').then(({ recoverLostPhoto }) => recoverLostPhoto())
  const shell = createShell(featureFlags.isFeatureEnabled('im') ? await loadMessaging() : undefined)
  shell.onLaunch()
  // The app may have been hidden while messaging loaded; then `onShow` is left to the next show
  // event.
  if (isAppVisible()) shell.onShow()
  onAppShow(shell.onShow)
  onAppHide(shell.onHide)
}

/**
 * A page that keeps the browser busy delays the launch by about this long at most.
 */
const LONGEST_WAIT_MS = 500

/** Safari has no idle callback. */
const whenIdle = (work: () => void) =>
  'requestIdleCallback' in window ? requestIdleCallback(work, { timeout: LONGEST_WAIT_MS }) : setTimeout(work)

/** The shell launches once the first page is on screen, so that nothing it loads or asks for holds it up. */
export function startShell() {
  watchForNewRelease()
  clearCachesForEachNewUser()
  // Without `once`, each later change of the top page would launch again; `post` lets Vue update
  // the document first.
  watch(getTopPage, () => whenIdle(() => void launch()), { once: true, flush: 'post' })
}
