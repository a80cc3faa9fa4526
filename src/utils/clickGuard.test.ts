import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { debounceClick, throttleClick } from './clickGuard'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.runAllTimers().useRealTimers())

test('the throttle blocks only its own key, and only for the wait', () => {
  const [save, note] = [vi.fn(), vi.fn()]
  throttleClick(save, 1000, 'save')
  throttleClick(save, 1000, 'save')
  throttleClick(note, 1000, 'note')
  expect([save.mock.calls.length, note.mock.calls.length]).toEqual([1, 1])
  vi.advanceTimersByTime(1000)
  throttleClick(save, 1000, 'save')
  expect(save).toHaveBeenCalledTimes(2)
})

test('the debounce runs once after the last call and holds the key meanwhile', () => {
  const locate = vi.fn()
  debounceClick(locate, 1000, 'locate')
  vi.advanceTimersByTime(300)
  debounceClick(locate, 1000, 'locate')
  throttleClick(locate, 1000, 'locate')
  vi.advanceTimersByTime(999)
  expect(locate).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(locate).toHaveBeenCalledOnce()
})
