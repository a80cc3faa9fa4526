import type { Id } from '@/domain/values'

export interface ImFrame extends Record<string, unknown> {
  type: string
}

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
  }
  supportQueue: {
    /** Never rejects. */
    fetchQueue(options: { enableSound: boolean }): Promise<SupportQueueResult>
    resetQueue(): void
  }
  reminder: {
    loadKnownOrderIds(): void
    /** Never rejects. */
    fetchReminders(): Promise<ReminderResult>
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
    'im:newMessage': { conversationId: Id; message: unknown }
    'im:readReceipt': { conversationId: Id }
    'im:conversation-list-refresh': undefined
    /** Whether the conversation list is on screen. */
    'supportQueue:page-visibility': boolean
    'supportQueue:force-refresh': undefined
    ws_send: ImFrame
  }
}

/** This release has no messaging, so the shell opens no socket and runs no poll. */
export const loadMessaging = async (): Promise<Messaging | undefined> => undefined
