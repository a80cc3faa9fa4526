/*
 * Turns a frame about a live location share into the chat message that stands for it, and later
 * marks that message as ended. The state sits in the message's `text`, which goes one way, from
 * the running marker to the ended one.
 */
import type { ImFrame } from './frames'
import { blankMessage, type ImMessage } from './message'
import { sendTimeFields } from './times'
import { idOf, textOf } from './wire'

const RUNNING = 'location_share_start'
const ENDED = 'location_share_end'

/** The message that stands for a live location share; null when the frame names none. */
export function buildShareCard(frame: ImFrame, from: 'me' | 'other', now: number): ImMessage | null {
  const id = idOf(frame.messageId)
  if (id === null) return null
  return {
    ...blankMessage(),
    key: String(id),
    id,
    from,
    type: 'location_share',
    text: RUNNING,
    senderName: textOf(frame.nickName),
    senderAvatar: textOf(frame.avatar),
    avatar: textOf(frame.avatar),
    status: from === 'me' ? 'sent' : 'received',
    ...sendTimeFields(frame.sendTimeMs, frame.sendTime || now),
  }
}

/**
 * Any other message, or a share that has already ended, comes back as the very same object.
 */
export const endShareCard = (message: ImMessage): ImMessage =>
  message.type === 'location_share' && message.text === RUNNING ? { ...message, text: ENDED } : message
