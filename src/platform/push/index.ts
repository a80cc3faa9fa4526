/*
 * Gives the push side for this device; the plug-ins load only inside the phone app.
 */
import { chooseSide } from '../runtime'
import { browserPush } from './browser'
import type { PushSide } from './types'

export type { NotificationMessage, PushListeners, PushService } from './types'

export const getPushSide = chooseSide<PushSide>({
  browser: () => browserPush,
  native: async () => (await import('./native')).nativePush,
})
