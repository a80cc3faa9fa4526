import { DAY_MS } from '@/domain/dates'
import type { ImFrame } from './frames'
import { messageTypeCode, type ImMessage } from './message'
import { mapMessageRow } from './messageRow'
import { numberOf, textOf } from './wire'

/** The client id names the time of writing. */
const writtenAt = ({ clientMsgId }: ImFrame) => Number(/_(\d{13})_/.exec(textOf(clientMsgId))?.[1])

/** "Ten minutes late" must not arrive on another day. A retry waits anew. */
export const isOutdated = (frame: ImFrame, now: number) =>
  (numberOf(frame.queuedAt) || writtenAt(frame)) < now - DAY_MS

/** The sender's record of a message that waits in the send queue, for a process that did not write it. */
export function queuedMessage(frame: ImFrame, { avatar, now }: { avatar: string; now: number }): ImMessage {
  const { clientMsgId: messageId, type, ...content } = frame
  const sendTimeMs = writtenAt(frame) || now
  const row = {
    ...content,
    messageId,
    clientMsgId: messageId,
    messageType: messageTypeCode(type),
    sendTimeMs,
  }
  return { ...mapMessageRow(row, { mode: 'live', selfSync: true }), status: 'sending', avatar }
}
