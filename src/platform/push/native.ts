import { Capacitor } from '@capacitor/core'
import { PushNotifications, type PushNotificationSchema } from '@capacitor/push-notifications'
import { Badge } from '@capawesome/capacitor-badge'
import type { NotificationMessage, PushService, PushSide } from './types'

/** Android hands a tapped notification over without its texts, unless its data repeats them. */
const toMessage = ({ data, title, body }: PushNotificationSchema): NotificationMessage => ({
  payload: data?.payload instanceof Object ? data.payload : data,
  title: title ?? data?.title,
  content: body ?? data?.content,
})

// The plug-in keeps a token and a tap until they are listened to.
const service: PushService = {
  async start({ onToken, onReceive, onTap }) {
    await Promise.all([
      PushNotifications.addListener('registration', ({ value }) => onToken(value)),
      PushNotifications.addListener('registrationError', ({ error }) =>
        console.warn('[Push] registration failed', error),
      ),
      PushNotifications.addListener('pushNotificationReceived', (notice) => onReceive(toMessage(notice))),
      PushNotifications.addListener('pushNotificationActionPerformed', ({ actionId, notification }) => {
        if (actionId === 'tap') onTap(toMessage(notification))
      }),
    ])
  },
  requestToken: () => PushNotifications.register(),
}

// An Android package without a Firebase project is built without the plug-in, which would crash it.
const hasPlugin = Capacitor.isPluginAvailable('PushNotifications')

export const nativePush: PushSide = {
  ...(hasPlugin && (Capacitor.getPlatform() === 'android' ? { fcm: service } : { system: service })),
  requestNotificationPermission: async () =>
    hasPlugin && (await PushNotifications.requestPermissions()).receive === 'granted',
  async setBadge(count) {
    // iOS asks only once; were the badge first to ask, banners and sounds would never be allowed.
    if ((await Badge.checkPermissions()).display === 'granted') await Badge.set({ count })
  },
}
