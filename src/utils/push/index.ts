/*
 * Starts the push channel, binds the device whenever a new token arrives while a user is signed
 * in, and gathers the push calls in one object. A tap stored earlier is routed shortly after a
 * channel has started.
 */
import { getPushSide } from '@/platform/push'
import { getToken } from '@/utils/auth'
import { bindPushDevice, unbindPushDevice } from './binding'
import { getClientId, startChannel } from './channel'
import { flushPendingPushNavigation, handleReceive, handleTap, resetPushClickSession } from './taps'

const FLUSH_DELAY_MS = 300

let isStarted = false

function bindIfSignedIn() {
  if (getToken()) bindPushDevice().catch((error: unknown) => console.warn('[Push] binding failed', error))
}

/** Only the first call has an effect. */
async function initPush() {
  if (isStarted) return
  // Set before the await, so that a second call made while the channel is still starting returns
  // as well.
  isStarted = true
  const isRunning = await startChannel({
    onToken: bindIfSignedIn,
    onReceive: handleReceive,
    onTap: handleTap,
  })
  if (isRunning) setTimeout(flushPendingPushNavigation, FLUSH_DELAY_MS)
}

async function setBadge(count: number) {
  try {
    await (await getPushSide()).setBadge(count)
  } catch (error) {
    console.warn('[Push] the badge could not be set', error)
  }
}

export const push = {
  initPush,
  bindPushDevice,
  unbindPushDevice,
  getClientId,
  setBadge,
  clearBadge: () => setBadge(0),
  flushPendingPushNavigation,
  resetPushClickSession,
}
