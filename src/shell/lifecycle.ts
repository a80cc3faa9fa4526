/*
 * Maps the app's launch, show and hide events onto push, update checks, the stored session and
 * messaging. Launch registers the listeners and, where a token is stored, loads the user before
 * the session's services start; hide pauses messaging, and show ends that pause and starts it
 * again. Messaging is optional: without it the calls on `services` are skipped and the other steps
 * still run.
 */
import { guardCurrentPage } from '@/permission'
import { bus } from '@/platform/bus'
import { getLaunchUrl, parseRoute, whenNavigationsSettle } from '@/platform/pages'
import { getSystemInfo } from '@/platform/system'
import { userHooks, useUserStore } from '@/store'
import { getToken, noteSession } from '@/utils/auth'
import { cache } from '@/utils/cache'
import {
  checkAppUpdate,
  flushPendingPushNavigation,
  initPush,
  initPushService,
  resetPushClickSession,
  syncBadgeFromStore,
  unbindPushDevice,
} from './deviceServices'
import type { Messaging } from './messaging'
import { createMessagingServices } from './messagingServices'

/** A page that is just opening, say for a push, is the one to judge. */
async function checkPageOnScreen() {
  await whenNavigationsSettle()
  return guardCurrentPage()
}

const storePlatformType = () =>
  getSystemInfo().then(
    ({ osName }) => cache.set('platformType', osName),
    (error: unknown) => console.warn('[App] getSystemInfo failed', error),
  )

export function createShell(messaging?: Messaging) {
  const services = messaging && createMessagingServices(messaging)

  // May run more than once, after a resumed session and after each sign-in: both polls stop
  // themselves before they start, so no second interval builds up.
  function startSession() {
    services?.start()
    initPushService()
    void checkAppUpdate('startSession')
    void flushPendingPushNavigation()
  }

  async function resumeStoredSession() {
    // Noted before the first await, so that the check below can tell whether the session changed
    // during the requests.
    const isSameSession = noteSession()
    try {
      await useUserStore().GetInfo()
      if ((await checkPageOnScreen()) && isSameSession()) startSession()
    } catch (error) {
      console.warn('获取用户信息失败', error)
    }
  }

  function onLaunch() {
    services?.attach()
    userHooks.beforeLogout.on(unbindPushDevice)
    // An applicant has no account: nothing to push to and nothing to poll.
    if (parseRoute(getLaunchUrl()).path.includes('pages/driver/')) return

    void resetPushClickSession()
    void initPush('onLaunch')
    bus.on('LOGIN_SUCCESS', () => {
      guardCurrentPage()
      startSession()
    })
    void storePlatformType()
    cache.removeExpired()
    if (getToken()) void resumeStoredSession()
    void checkAppUpdate('onLaunch')
    services?.relayEvents()
  }

  function onShow() {
    // Comes before `start`, which forces a reconnect only for a socket that is not connected.
    // After 40 seconds with a sleeping timer, the 30-second limit has passed and the socket is
    // closed here first.
    services?.endPause()
    if (!getToken()) return
    const user = useUserStore()
    // Where the sign-in lost the answer about the user, nothing of theirs can start before this one.
    const isKnown = user.roles.length > 0
    // With roles already held, this only refreshes the user and judges the page, as the start
    // below is enough.
    user
      .RefreshInfo()
      .then(checkPageOnScreen)
      .then((mayStay) => mayStay && !isKnown && services?.start())
      .catch((error: unknown) => console.warn('[App] onShow refresh user info failed', error))
    services?.start({ reconnect: true })
    syncBadgeFromStore()
    void flushPendingPushNavigation()
  }

  function onHide() {
    void resetPushClickSession()
    services?.pause()
  }

  return { onLaunch, onShow, onHide }
}
