const HOUR = 3_600_000
const JAPAN_OFFSET = 9 * HOUR

/** "YYYY-MM-DD HH:mm:ss" on the firm's clock, whatever this computer's time zone. */
export const timeText = (time = Date.now()) =>
  new Date(time + JAPAN_OFFSET).toISOString().slice(0, 19).replace('T', ' ')

/** "YYYY-MM-DD", `days` from today. */
export const dayText = (days = 0) => timeText(Date.now() + days * 24 * HOUR).slice(0, 10)

/** `dayAt(-1, '09:30')` is yesterday at half past nine. */
export const dayAt = (days: number, clock = '00:00') => `${dayText(days)} ${clock}:00`

/** `minutes` ago, but not before midnight: a seed that is today's and never in the future. */
export function earlierToday(minutes: number) {
  const time = timeText(Date.now() - minutes * 60_000)
  return time.startsWith(dayText()) ? time : dayAt(0)
}

/** The "YYYY-MM-DD" of a time text. */
export const dayOf = (time: unknown) => String(time).slice(0, 10)
