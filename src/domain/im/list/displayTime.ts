import { formatRecentTime } from '../recentTime'

/** The time of a row's last message. */
export const formatTime = (timestamp: number | null, now: Date): string =>
  timestamp ? formatRecentTime(new Date(timestamp), now) : ''
