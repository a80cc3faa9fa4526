import type { Point } from '@/domain/geo/location'
import type { ImFrame } from '../frames'
import { textOf } from '../wire'

/** What the app sends. None of them waits for a socket that is down. */
export type LocationShareFrame =
  ({ type: 'location_share_start' | 'location_share_update' } & Point) | { type: 'location_share_end' }

const REPEAT_MS = 800

const buildLocationShareSignature = (frame: ImFrame) =>
  [frame.type, frame.conversationId, frame.fromUserId, frame.messageId, frame.latitude, frame.longitude]
    .map((field) => textOf(field || ''))
    .concat(frame.roomEmpty === true ? '1' : '0')
    .join('|')

/** For a listener on several channels: passes a share's frame once, and no other kind of frame. */
export function createRepeatFilter() {
  let last = { signature: '', time: 0 }
  return function isNew(frame: ImFrame, now: number): boolean {
    if (!frame.type.startsWith('location_share_')) return false
    const signature = buildLocationShareSignature(frame)
    if (signature === last.signature && now - last.time < REPEAT_MS) return false
    last = { signature, time: now }
    return true
  }
}
