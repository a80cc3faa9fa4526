import type { ImFrame } from './frames'
import { messageTypeCode, type ImMessage } from './message'
import { mapMessageRow } from './messageRow'
import { textOf } from './wire'

/** The sender's record of a message that waits in the send queue, for a process that did not write it. */
export function queuedMessage(frame: ImFrame, { avatar, now }: { avatar: string; now: number }): ImMessage {
  const { clientMsgId: messageId, type, ...content } = frame
  // The client id names the time of writing.
  const sendTimeMs = Number(/_(\d{13})_/.exec(textOf(messageId))?.[1]) || now
  const row = {
    ...content,
    messageId,
    clientMsgId: messageId,
    messageType: messageTypeCode(type),
    sendTimeMs,
  }
  return { ...mapMessageRow(row, { mode: 'live', selfSync: true }), status: 'sending', avatar }
}
