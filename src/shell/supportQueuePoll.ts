/*
 * Polls the support queue for users who may see it and passes on the unread count when a fetch
 * calls for a sound. The period is fixed when the interval is created, so a change of page
 * visibility restarts the poll.
 */
import { getTopPage } from '@/platform/pages'
import { isAppVisible } from '@/platform/system'
import { useUserStore } from '@/store'
import { getToken } from '@/utils/auth'
import { hasPermissionRule } from '@/utils/permission'
import { quietly } from '@/utils/request'
import type { Messaging } from './messaging'

const PERIOD_MS = 15_000
const PERIOD_ON_SCREEN_MS = 8000

/**
 * `String` lets both the number 1 and the text '1' pass as a dispatcher.
 */
const canViewSupportQueue = () =>
  !!getToken() && (hasPermissionRule('message.support.claim') || String(useUserStore().isDispatcher) === '1')

export function createSupportQueuePoll(messaging: Messaging) {
  const { supportQueue } = messaging
  let timer: ReturnType<typeof setInterval> | undefined
  /** Whichever page the app was opened into had come on screen before anybody listened. */
  let isListOnScreen = getTopPage()?.path === '/pages/message/index'

  async function fetchCount({ enableSound }: { enableSound: boolean }) {
    const { shouldPlaySound, unreadCount } = await supportQueue.fetchQueue({ enableSound }, quietly)
    if (shouldPlaySound) messaging.notifySupportQueue(unreadCount)
  }

  const stop = () => clearInterval(timer)

  // Without permission the queue is reset; in the background it is kept, but no interval is set.
  function start() {
    stop()
    if (!canViewSupportQueue()) {
      supportQueue.resetQueue()
    } else if (isAppVisible()) {
      const tick = () => void fetchCount({ enableSound: true })
      tick()
      timer = setInterval(tick, isListOnScreen ? PERIOD_ON_SCREEN_MS : PERIOD_MS)
    }
  }

  return {
    start,
    stop,
    fetchCount,
    // Showing the list fetches at once, then every 8 seconds instead of 15.
    handlePageVisibility(visible: boolean) {
      isListOnScreen = visible
      if (canViewSupportQueue()) start()
    },
    handleForceRefresh() {
      if (canViewSupportQueue()) void fetchCount({ enableSound: false })
    },
  }
}
