import { LOGIN_PAGE, WEB_VIEW_PAGE } from '@/domain/permission/pages'
import { normalizePushPayload, type PushPayload } from '@/domain/push/payload'
import { pushTargetOf } from '@/domain/push/target'
import { bus } from '@/platform/bus'
import { hasRoute, parseRoute, reLaunch } from '@/platform/pages'
import type { NotificationMessage } from '@/platform/push'
import { platformName } from '@/platform/runtime'
import { getToken } from '@/utils/auth'
import { currentUserId } from '@/utils/permission'
import { isNavigationLocked, isNavigationRecent, openTarget } from './navigation'
import { clearPendingPayloads, readPendingPayload, savePendingPayload } from './pending'

declare module '@/platform/bus' {
  interface AppEvents {
    'push:receive': { raw: NotificationMessage; payload: PushPayload | null }
  }
}

const USER_WAIT_MS = 500
const USER_WAIT_RETRIES = 40

let userWait: ReturnType<typeof setTimeout> | undefined
/** A tap session lasts from the launch, or a move to the background, to the next such move. */
let hasTapInSession = false

/** The web view would show any site that a payload names as if it were a page of the app. */
const isOwnPage = (url: string) => hasRoute(url) && parseRoute(url).path !== WEB_VIEW_PAGE

/** A newer routing takes the place of one that still waits for the user's id. */
function routePayload(payload: PushPayload, retries = 0) {
  clearTimeout(userWait)
  const target = pushTargetOf(payload)
  if (target && !isOwnPage(target.path)) {
    console.warn('[Push] the notification names no page of this app')
  } else if (!getToken()) {
    savePendingPayload(payload)
    void reLaunch(LOGIN_PAGE)
  } else if (currentUserId()) {
    if (target) void openTarget(target, payload)
  } else if (retries < USER_WAIT_RETRIES) {
    userWait = setTimeout(() => routePayload(payload, retries + 1), USER_WAIT_MS)
  } else {
    savePendingPayload(payload)
  }
}

export function handleReceive(raw: NotificationMessage) {
  bus.emit('push:receive', { raw, payload: normalizePushPayload(raw) })
}

export function handleTap(raw: NotificationMessage) {
  const payload = normalizePushPayload(raw)
  if (!payload || isNavigationLocked() || (platformName === 'ios' && hasTapInSession))
    return console.log('[Push] tap ignored')
  hasTapInSession = true
  bus.emit('push:receive', { raw, payload })
  routePayload(payload)
}

export function resetPushClickSession() {
  hasTapInSession = false
}

/** Routes the tap that had to wait; false when there was none to route. */
export function flushPendingPushNavigation(): boolean {
  if (isNavigationRecent()) {
    clearPendingPayloads()
    return false
  }
  const payload = readPendingPayload()
  if (!payload) return false
  clearPendingPayloads()
  routePayload(payload)
  return true
}
