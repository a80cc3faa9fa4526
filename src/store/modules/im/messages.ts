import { shallowReactive } from 'vue'
import { inServerOrder, withOlderPage } from '@/domain/im/history'
import { isSameMessage, type ImMessage, type ImMessageStatus } from '@/domain/im/message'
import { isNamedBy } from '@/domain/im/receipts'
import type { Id, MaybeId } from '@/domain/values'

type Messages = readonly ImMessage[]

const NONE: Messages = Object.freeze([])

/**
 * Every conversation's messages, oldest first. Lists and messages are plain and replaced whole: nothing
 * is proxied, a screen wakes only for its own conversation, and an untouched message keeps its identity.
 */
export function createMessageLists() {
  const messageMap = shallowReactive(new Map<string, Messages>())

  const getConversationMessages = (conversationId: MaybeId) => messageMap.get(String(conversationId)) ?? NONE

  function SET_MESSAGES({ conversationId, messages }: { conversationId: Id; messages: Messages }) {
    messageMap.set(String(conversationId), inServerOrder(messages))
  }

  function PREPEND_MESSAGES({ conversationId, messages }: { conversationId: Id; messages: Messages }) {
    SET_MESSAGES({
      conversationId,
      messages: withOlderPage(messages, getConversationMessages(conversationId)),
    })
  }

  /** False when the list has that message already. */
  function ADD_MESSAGE({ conversationId, message }: { conversationId: Id; message: ImMessage }): boolean {
    const list = getConversationMessages(conversationId)
    if (list.some((stored) => isSameMessage(stored, message))) return false
    SET_MESSAGES({ conversationId, messages: [...list, message] })
    return true
  }

  /** `change` gives back the same message to leave it alone. True when it changed any. */
  function updateMessages(conversationId: Id, change: (message: ImMessage) => ImMessage): boolean {
    const list = getConversationMessages(conversationId)
    const messages = list.map((message) => change(message))
    const hasChanged = messages.some((message, index) => message !== list[index])
    if (hasChanged) SET_MESSAGES({ conversationId, messages })
    return hasChanged
  }

  /** Finds the message by its id or its client id. */
  function patchMessage(conversationId: Id, messageId: unknown, fields: Partial<ImMessage>) {
    const target = getConversationMessages(conversationId).find((message) => isNamedBy(message, messageId))
    updateMessages(conversationId, (message) => (message === target ? { ...message, ...fields } : message))
  }

  function UPDATE_MESSAGE_STATUS(update: {
    conversationId: Id
    messageId: unknown
    status: ImMessageStatus
  }) {
    patchMessage(update.conversationId, update.messageId, { status: update.status })
  }

  return {
    messageMap,
    getConversationMessages,
    SET_MESSAGES,
    PREPEND_MESSAGES,
    ADD_MESSAGE,
    UPDATE_MESSAGE_STATUS,
    updateMessages,
    patchMessage,
  }
}
