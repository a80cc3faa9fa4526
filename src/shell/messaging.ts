import type { ImFrame } from '@/domain/im/frames'
import type { Id } from '@/domain/values'
import type { CallOptions } from '@/utils/request'

export interface SupportQueueResult {
  shouldPlaySound: boolean
  unreadCount: number
}

export interface ReminderResult {
  shouldPlaySound: boolean
  newOrderIds: Id[]
  hasNewReminder: boolean
  newUrgentCount: number
  newRelocationCount: number
  newTimeChangeCount: number
}

/** All that the shell knows of chat, the support queue and reminders. */
export interface Messaging {
  websocket: {
    readonly isConnected: boolean
    send(frame: ImFrame): boolean
    clearMessageQueue(userId: Id): void
  }
  im: {
    initWebSocket(options?: { forceReconnect: boolean }): void
    disconnectWebSocket(): void
    refreshUnreadCount(): Promise<number>
    ensureConversationExists(target: { conversationId: Id }): Promise<unknown>
    updateTabBarBadge(): void
    resetState(): void
  }
  supportQueue: {
    /** Never rejects. */
    fetchQueue(query: { enableSound: boolean }, options: CallOptions): Promise<SupportQueueResult>
    resetQueue(): void
  }
  reminder: {
    loadKnownOrderIds(): void
    /** Never rejects. */
    fetchReminders(options: CallOptions): Promise<ReminderResult>
    resetState(): void
  }
  reminderGlobalBanner: {
    show(counts: { urgentCount: number; relocationCount: number; timeChangeCount: number }): void
    hide(): void
  }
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
