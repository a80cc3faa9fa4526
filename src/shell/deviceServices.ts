import { isAppRuntime } from '@/platform/runtime'
import { useRootGetters } from '@/store'

const BIND_DELAY_MS = 2000

const logError = (line: string) => (error: unknown) => console.error(line, error)

/** Loads a service on first use and runs the step on it. The hosted web pages have neither service. */
function lazily<Service>(load: () => Promise<Service>) {
  let service: Promise<Service> | undefined
  return async (step: (service: Service) => unknown) => {
    if (isAppRuntime) await step(await (service ??= load()))
  }
}

const withPush = lazily(() => import('@/utils/push').then(({ push }) => push))
const withUpdate = lazily(() => import('@/utils/update').then(({ update }) => update))

export const initPush = (occasion: string) =>
  withPush((push) => push.initPush()).catch(logError(`[App] ${occasion} initPush异常:`))

export function initPushService() {
  void initPush('initPushService')
  const bind = () =>
    withPush((push) =>
      push.bindPushDevice().catch((error: unknown) => console.warn('[App] 绑定推送设备失败:', error)),
    ).catch(logError('[App] initPushService bindPushDevice异常:'))
  setTimeout(bind, BIND_DELAY_MS)
}

export const unbindPushDevice = () => withPush((push) => push.unbindPushDevice())

export const resetPushClickSession = () =>
  withPush((push) => push.resetPushClickSession()).catch(logError('[App] resetPushClickSession异常:'))

export const flushPendingPushNavigation = () =>
  withPush((push) => push.flushPendingPushNavigation()).catch(
    logError('[App] flushPendingPushNavigation异常:'),
  )

export function syncBadgeFromStore() {
  const { unreadCount } = useRootGetters()
  withPush((push) => (unreadCount > 0 ? push.setBadge(unreadCount) : push.clearBadge())).catch(
    logError('[App] syncBadgeFromStore异常:'),
  )
}

export const checkAppUpdate = (occasion: string) =>
  withUpdate((update) => update.checkAppUpdate()).catch(logError(`[App] ${occasion} checkAppUpdate异常:`))

export const confirmRunningBundle = () =>
  withUpdate((update) => update.confirmRunningBundle()).catch(logError('[App] confirmRunningBundle异常:'))
