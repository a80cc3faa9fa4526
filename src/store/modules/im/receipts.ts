/*
 * Applies read and recall frames to the stored messages. A shared wrapper takes the conversation
 * id from the frame, then the handler changes that conversation's list through `state`. All but
 * the single read receipt can also announce the change on the bus, after the list is updated, so
 * listeners find the new state.
 */
import type { ImFrame } from '@/domain/im/frames'
import { batchReadRule, readReceiptRule } from '@/domain/im/receipts'
import { idOf, textOf } from '@/domain/im/wire'
import type { Id } from '@/domain/values'
import { bus } from '@/platform/bus'
import type { ImState } from './state'

/** A frame that names no conversation changes nothing. */
const inConversation = (handle: (conversationId: Id, frame: ImFrame) => void) => (frame: ImFrame) => {
  const conversationId = idOf(frame.conversationId)
  if (conversationId !== null) handle(conversationId, frame)
}

/** What becomes of a message after it was delivered: it is read, or recalled. */
export const createReceipts = (state: ImState) => ({
  handleReadReceipt: inConversation((conversationId, { messageId }) =>
    state.UPDATE_MESSAGE_STATUS({ conversationId, messageId, status: 'read' }),
  ),

  handleBatchReadReceipt: inConversation((conversationId, frame) => {
    state.updateMessages(conversationId, batchReadRule(frame))
    // Sent even when the rule changed no message, unlike in `handleReadReceiptNotify`.
    bus.emit('im:readReceipt', { conversationId })
  }),

  handleReadReceiptNotify: inConversation((conversationId, frame) => {
    const rule = readReceiptRule(frame, state.getConversationMessages(conversationId))
    if (state.updateMessages(conversationId, rule)) bus.emit('im:readReceipt', { conversationId })
  }),

  handleRecallMessage: inConversation((conversationId, frame) => {
    const messageId = idOf(frame.messageId) ?? ''
    const recallUserName = textOf(frame.recallUserName)
    // Overwrites `senderName` with the recaller's name. If the list holds no such message, nothing
    // is patched, yet the event below still goes out.
    state.patchMessage(conversationId, messageId, { isRecalled: true, senderName: recallUserName })
    bus.emit('im:recall', { conversationId, messageId, recallUserName })
  }),
})
