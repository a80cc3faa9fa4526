import type { ImFrame } from './frames'
import { isPendingOwnMessage, isSameMessage, type ImMessage } from './message'
import { sendTimeFields } from './times'
import { compareMessageIds, idOf, isIdAtMost, isSameId, numberOf } from './wire'

// Each rule gives back the very message it was given when it has nothing to change.

/** Nobody can have read what the server never took, and "read" would hide its retry. */
const canBeRead = ({ from, status, id, clientMsgId }: ImMessage) =>
  from === 'me' && status !== 'failed' && id !== clientMsgId

/** Own messages after `fromMessageId`, up to and with `toMessageId`. */
export function batchReadRule({ fromMessageId, toMessageId }: ImFrame) {
  const isInRange = ({ id }: ImMessage) =>
    isIdAtMost(id, toMessageId) && (fromMessageId == null || (compareMessageIds(id, fromMessageId) ?? 0) > 0)
  return (message: ImMessage): ImMessage =>
    canBeRead(message) && message.status !== 'read' && isInRange(message)
      ? { ...message, status: 'read' }
      : message
}

/**
 * Marks own messages read up to `lastReadMessageId`, or without one only the newest that is still unread.
 * Every read message takes the frame's counts.
 */
export function readReceiptRule(frame: ImFrame, messages: readonly ImMessage[]) {
  const boundary = idOf(frame.lastReadMessageId)
  const target =
    boundary === null ? messages.filter((one) => canBeRead(one) && one.status !== 'read').at(-1) : undefined

  return (message: ImMessage): ImMessage => {
    const wasRead = message.status === 'read'
    if (!canBeRead(message) || !(wasRead || message === target || isIdAtMost(message.id, boundary)))
      return message
    const readCount = numberOf(frame.readCount) || message.readCount || 1
    const totalCount = numberOf(frame.totalCount) || message.totalCount || 1
    if (wasRead && readCount === message.readCount && totalCount === message.totalCount) return message
    return { ...message, status: 'read', readCount, totalCount }
  }
}

/** An acknowledgement may come after the receipt, so it leaves "read" alone. */
export function acknowledged(message: ImMessage, frame: Partial<ImFrame>): ImMessage {
  const times = sendTimeFields(frame.sendTimeMs, frame.sendTime)
  return {
    ...message,
    id: idOf(frame.messageId) ?? message.id,
    ...(times.time ? times : { sendTimeMs: null }),
    status: message.status === 'read' ? 'read' : 'sent',
  }
}

/** The server's copy of an own message stands in for an acknowledgement that was lost with its socket. */
export const ownCopyRule =
  (copy: ImMessage) =>
  (message: ImMessage): ImMessage =>
    isPendingOwnMessage(message) && isSameMessage(message, copy)
      ? acknowledged(message, { messageId: copy.id, sendTimeMs: copy.sendTimeMs })
      : message

/** Frames name an own message by either of its ids. */
export const isNamedBy = (message: ImMessage, id: unknown) =>
  idOf(id) !== null && (isSameId(message.id, id) || isSameId(message.clientMsgId, id))
