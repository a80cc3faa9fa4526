/*
 * Builds the `Messaging` object from the stores, the socket and the banner; the stores are looked
 * up when `gatherMessaging` is called, so Pinia must be active by then.
 */
import { useImStore } from '@/store/modules/im'
import { useReminderStore } from '@/store/modules/reminder'
import { useSupportQueueStore } from '@/store/modules/supportQueue'
import { hide, show } from '@/utils/reminderGlobalBanner'
import { notifySupportQueue } from '@/utils/supportQueueNotifier'
import { websocket } from '@/utils/websocket'
import type { Messaging } from './messaging'

export const gatherMessaging = (): Messaging => ({
  websocket,
  im: useImStore(),
  supportQueue: useSupportQueueStore(),
  reminder: useReminderStore(),
  reminderGlobalBanner: { show, hide },
  notifySupportQueue,
})
