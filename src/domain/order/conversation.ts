import type { Id } from '@/domain/values'

/** What the messaging server knows of an order's group chat. Without an id the order has none. */
export interface OrderConversationEntry {
  conversationId?: Id
  conversationName?: string
  canJoin?: boolean
  isMember?: boolean
  alreadyMember?: boolean
}
