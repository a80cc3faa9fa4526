/*
 * Gives the shell its calls to push messaging and app updates without importing either up front.
 * The calls go through runners made by `lazily`, whose promises do not reject when a service
 * fails, so callers may leave them unawaited. The occasion passed along serves the log alone.
 */
import { isAppRuntime } from '@/platform/runtime'
import { useRootGetters } from '@/store'

const BIND_DELAY_MS = 2000

/**
 * Loads a service on first use and runs the step on it; a failure is only logged. The hosted web pages have neither
 * service.
 */
function lazily<Service>(load: () => Promise<Service>) {
  // Holds the promise and not the loaded service, so that calls which overlap share one load.
  let service: Promise<Service> | undefined
  return async (occasion: string, step: (service: Service) => unknown) => {
    try {
      if (isAppRuntime) await step(await (service ??= load()))
    } catch (error) {
      console.warn(`[App] ${occasion}异常:`, error)
    }
  }
}

const withPush = lazily(() => import('@/utils/push').then(({ push }) => push))
const withUpdate = lazily(() => import('@/utils/update').then(({ update }) => update))

export const initPush = (occasion: string) => withPush(`${occasion} initPush`, (push) => push.initPush())

export function initPushService() {
  void initPush('initPushService')
  const bind = () => withPush('initPushService bindPushDevice', (push) => push.bindPushDevice())
  // Counted from this call, whether or not `initPush` has finished by then.
  setTimeout(bind, BIND_DELAY_MS)
}

export const unbindPushDevice = () => withPush('unbindPushDevice', (push) => push.unbindPushDevice())

export const resetPushClickSession = () =>
  withPush('resetPushClickSession', (push) => push.resetPushClickSession())

export const flushPendingPushNavigation = () =>
  withPush('flushPendingPushNavigation', (push) => push.flushPendingPushNavigation())

export function syncBadgeFromStore() {
  // Read before the service is loaded, so the badge shows the count as it was at the call.
  const { unreadCount } = useRootGetters()
  void withPush('syncBadgeFromStore', (push) =>
    unreadCount > 0 ? push.setBadge(unreadCount) : push.clearBadge(),
  )
}

export const checkAppUpdate = (occasion: string) =>
  withUpdate(`${occasion} checkAppUpdate`, (update) => update.checkAppUpdate())

export const confirmRunningBundle = () =>
  withUpdate('confirmRunningBundle', (update) => update.confirmRunningBundle())
