import { DAY_MS } from '@/domain/dates'
import { formatRecentTime } from '../recentTime'

/** The time of a row's last message. */
export const formatTime = (timestamp: number | null, now: Date): string =>
  timestamp ? formatRecentTime(new Date(timestamp), now, new Date(now.getTime() - 6 * DAY_MS)) : ''
