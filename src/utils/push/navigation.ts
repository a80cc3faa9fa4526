import type { PushPayload } from '@/domain/push/payload'
import type { PushTarget } from '@/domain/push/target'
import { buildRoute, getTopPage, navigateTo, parseRoute, reLaunch } from '@/platform/pages'
import { fromOutside, guardPage } from '@/utils/permission'
import { clearPendingPayloads, savePendingPayload } from './pending'

const EXCLUSIVE_WINDOW_MS = 3000
const UNLOCK_DELAY_MS = 1000

let isLocked = false
let exclusiveUntil = 0

/** A push navigation is under way or has only just ended. */
export const isNavigationLocked = () => isLocked

/** Phones report one tap more than once; whatever comes this soon after a navigation is taken as its echo. */
export const isNavigationRecent = () => isLocked || Date.now() < exclusiveUntil

function isOnScreen(url: string) {
  const { path, query } = parseRoute(url)
  const top = getTopPage()
  return (
    top?.path === path && Object.entries(query).every(([name, value]) => (top.query[name] ?? '') === value)
  )
}

export async function openTarget({ method, path, query }: PushTarget, payload: PushPayload) {
  if (isNavigationRecent()) return clearPendingPayloads()
  const url = fromOutside(buildRoute(path, query))
  // A raw navigation's refusal would close the page on screen, which never asked for this one.
  if (isOnScreen(url) || !guardPage(url)) return

  isLocked = true
  exclusiveUntil = Date.now() + EXCLUSIVE_WINDOW_MS
  const result = await (method === 'reLaunch' ? reLaunch(url) : navigateTo(url))
  if (result === 'done') {
    setTimeout(() => (isLocked = false), UNLOCK_DELAY_MS)
    return
  }
  // A failure may pass; the guard's refusal would only come again.
  if (result === 'failed') savePendingPayload(payload)
  isLocked = false
  exclusiveUntil = 0
}
