/*
 * Checks the wording of message times against a fixed noon, and the pause that calls for a
 * divider.
 */
import { expect, test } from 'vitest'
import { formatMessageTime, shouldShowTime } from './dividers'

/**
 * Months count from 0, so this is 1 March 2025.
 */
const NOW = new Date(2025, 2, 1, 12, 0).getTime()

// Exactly six days back still shows the weekday; one minute earlier shows the date.
test.each([
  ['2025-03-01 09:05:00', '09:05'],
  ['2025-02-28 23:59:00', '昨天 23:59'],
  ['2025-02-23 12:00:00', '星期日 12:00'],
  ['2025-02-23 11:59:00', '2月23日 11:59'],
  ['2025-03-02 08:00:00', '星期日 08:00'],
  ['2023-03-05T14:05:00', '2023年3月5日 14:05'],
  [String(NOW / 1000), '12:00'],
  ['soon', ''],
])('%s reads %j', (time, text) => expect(formatMessageTime(time, new Date(NOW))).toBe(text))

test('a divider stands first, and after more than five minutes', () => {
  const at = (sendTimeMs: number | null) => ({ sendTimeMs, sendTime: '', time: '' })
  const after = (time: number | null) => shouldShowTime(at(time), at(NOW))
  // A pause of exactly 300,000 ms is not enough.
  expect([NOW + 300_001, NOW + 300_000, NOW - 600_000, null].map(after)).toEqual([true, false, false, false])
  expect([shouldShowTime(at(null)), shouldShowTime(at(NOW), at(null))]).toEqual([true, false])
})
