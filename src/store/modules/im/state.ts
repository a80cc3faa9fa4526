/*
 * Merges conversations and message lists into one flat object; on equal names, the latter win.
 */
import { createConversations } from './conversations'
import { createMessageLists } from './messages'

export const createImState = () => ({ ...createConversations(), ...createMessageLists() })

export type ImState = ReturnType<typeof createImState>
