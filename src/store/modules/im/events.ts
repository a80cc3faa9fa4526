import type { ImFrame } from '@/domain/im/frames'
import type { ConversationSettings } from '@/domain/im/list/settings'
import type { ImMessage } from '@/domain/im/message'
import type { Id } from '@/domain/values'

/**
 * Part of a fixed interface. Screens derive from the store, so nothing listens to `im:sendAck`, `im:readReceipt`,
 * `im:recall` and `im:mention-read`.
 */
export interface ImEvents {
  /** Once for each received message, after the store has taken it. */
  'im:newMessage': { conversationId: Id; message: ImMessage }
  /** The socket is back. What was sent, read or recalled meanwhile shows only in what is read again now. */
  'im:reconnected': undefined
  'im:sendAck': {
    conversationId: Id
    clientMsgId: string
    messageId: Id
    sendTime: string
    sendTimeMs: number | null
  }
  'im:readReceipt': { conversationId: Id }
  'im:recall': { conversationId: Id; messageId: Id; recallUserName: string }
  /** Group management sends these two once the server has confirmed the change. */
  'im:conversation-name-updated': { conversationId: Id; name: string }
  'im:conversation-settings-updated': { conversationId: Id } & ConversationSettings
  /** The store's count of pending mentions has been lowered already. */
  'im:mention-read': { conversationId: Id; messageId: Id }
  /** Each frame of a live location share, before the store changes anything. */
  location_share: ImFrame
}

declare module '@/platform/bus' {
  interface AppEvents extends ImEvents {}
}
