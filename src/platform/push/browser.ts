import type { PushSide } from './types'

/** The server cannot push to a browser, so there is no service and no permission worth asking for. */
export const browserPush: PushSide = {
  requestNotificationPermission: async () => false,
  async setBadge(count) {
    if ('setAppBadge' in navigator) await navigator.setAppBadge(count)
  },
}
