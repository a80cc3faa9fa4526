/*
 * Finds a message's time and decides from the gap to the previous message whether the list shows
 * it.
 */
import type { ImMessage } from '../message'
import { formatTime } from '../recentTime'
import { toTimestampMs } from '../times'

const PAUSE_MS = 5 * 60_000

type Timed = Pick<ImMessage, 'sendTimeMs' | 'sendTime' | 'time'>

/** Milliseconds since the epoch; 0 when the message has no readable time. */
export const parseMessageTimestamp = ({ sendTimeMs, sendTime, time }: Timed) =>
  sendTimeMs || toTimestampMs(sendTime || time)

export function shouldShowTime(message: Timed, previous?: Timed): boolean {
  if (!previous) return true
  const before = parseMessageTimestamp(previous)
  // No divider appears if either time is unreadable: 0 for the previous one fails the first test,
  // and 0 here makes the difference negative.
  return before > 0 && parseMessageTimestamp(message) - before > PAUSE_MS
}

export const formatMessageTime = (value: unknown, now: Date) => formatTime(toTimestampMs(value), now)
