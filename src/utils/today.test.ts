/*
 * Checks with a faked clock that an effect reading `now` runs again when the day turns, and not
 * before.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { watchEffect } from 'vue'

const { phone } = vi.hoisted(() => ({ phone: { comeBack() {} } }))
vi.mock('@/platform/system', () => ({ onAppShow: (listener: () => void) => (phone.comeBack = listener) }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('draws anew at each midnight, and on coming back another day, but not the same day', async () => {
  vi.setSystemTime('2026-02-28T23:59:00')
  // Imported only after the clock is set, because the module times its first midnight as it loads.
  const { now } = await import('./today')
  const days: number[] = []
  const stop = watchEffect(() => days.push(now().getDate()), { flush: 'sync' })
  // From 23:59:00 this stops one millisecond short of midnight.
  vi.advanceTimersByTime(59_999)
  phone.comeBack()
  expect(days).toEqual([28])
  vi.advanceTimersByTime(1)
  vi.advanceTimersByTime(24 * 3_600_000)
  expect(days).toEqual([28, 1, 2])
  vi.setSystemTime('2026-03-05T08:00:00')
  phone.comeBack()
  expect(days).toEqual([28, 1, 2, 5])
  stop()
})
