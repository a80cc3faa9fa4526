import { formatDate } from '@/domain/dates'

/** "YYYY-MM-DD HH:mm:ss" on the phone's clock. */
export const nowText = () => formatDate(new Date(), true)

/** "YYYY-MM-DD" on the phone's clock. */
export const todayText = () => formatDate(new Date())

let phoneAheadMs = 0

/** The phone's clock may be off by hours: the `Date` of each answer tells by how much. */
export function noteServerTime(date = '') {
  const time = Date.parse(date)
  if (time) phoneAheadMs = Date.now() - time
}

/** Now by the server's clock, for what has to hold there too. */
export const serverNow = () => Date.now() - phoneAheadMs
