import type { ImFrame } from '@/domain/im/frames'
import type { useImStore } from '@/store/modules/im'
import type { useReminderStore } from '@/store/modules/reminder'
import type { useSupportQueueStore } from '@/store/modules/supportQueue'
import type * as reminderGlobalBanner from '@/utils/reminderGlobalBanner'
import type { websocket } from '@/utils/websocket'

/** All that the shell knows of chat, the support queue and reminders. */
export interface Messaging {
  websocket: Pick<typeof websocket, 'isConnected' | 'send' | 'clearMessageQueue'>
  im: Pick<
    ReturnType<typeof useImStore>,
    'initWebSocket' | 'disconnectWebSocket' | 'refreshUnreadCount' | 'ensureConversationExists' | 'resetState'
  >
  supportQueue: Pick<ReturnType<typeof useSupportQueueStore>, 'fetchQueue' | 'resetQueue'>
  reminder: Pick<ReturnType<typeof useReminderStore>, 'loadKnownOrderIds' | 'fetchReminders' | 'resetState'>
  reminderGlobalBanner: Pick<typeof reminderGlobalBanner, 'show' | 'hide'>
  notifySupportQueue(waitingCount: number): void
}

declare module '@/platform/bus' {
  interface AppEvents {
    'im:conversation-list-refresh': undefined
    /** Whether the conversation list is on screen. */
    'supportQueue:page-visibility': boolean
    'supportQueue:force-refresh': undefined
    ws_send: ImFrame
  }
}

/** A chunk of its own, which a build with the `im` switch off never asks for. */
export async function loadMessaging(): Promise<Messaging | undefined> {
  try {
    return (await import('./messagingModules')).gatherMessaging()
  } catch (error) {
    // Push, updates and the session's checks must start all the same.
    console.warn('[App] messaging could not be loaded', error)
    return undefined
  }
}
