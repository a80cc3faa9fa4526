import { formatDate } from '@/domain/dates'

/** "YYYY-MM-DD HH:mm:ss" on the phone's clock. */
export const nowText = () => formatDate(new Date(), true)

/** "YYYY-MM-DD" on the phone's clock. */
export const todayText = () => formatDate(new Date())
