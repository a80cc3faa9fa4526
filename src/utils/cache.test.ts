import { afterEach, expect, test, vi } from 'vitest'
import { currentToast } from '@/platform/feedback/notices'
import { storage } from '@/platform/storage'
import { browserBackend } from '@/platform/storage/browser'
import { cache } from './cache'

afterEach(() => {
  vi.useRealTimers()
  storage.clear()
})

test('an entry lasts to the end of its lifetime and is then removed', () => {
  vi.useFakeTimers()
  cache.set('draft', { remark: 'dent' }, 60)
  cache.set('route_data', 0)
  vi.advanceTimersByTime(60_000)
  expect(cache.get('draft')).toEqual({ remark: 'dent' })
  vi.advanceTimersByTime(1)
  expect([cache.get('draft'), storage.get('draft'), cache.get('route_data')]).toEqual([null, undefined, 0])
})

test('what nobody asks for again goes too, and nothing else does', () => {
  vi.useFakeTimers()
  storage.set('token_expiry', 1)
  storage.set('settings', { expiry: 1 })
  cache.set('route_data', 0)
  cache.set('draft', {}, 60)
  vi.advanceTimersByTime(60_001)
  cache.removeExpired()
  expect(storage.keys()).toEqual(['token_expiry', 'settings', 'route_data'])
})

test('what is absent or is no entry reads as null', () => {
  storage.set('broken', '{"value":')
  expect([cache.get('absent'), cache.get('broken')]).toEqual([null, null])
})

test('the first draft that the phone has no room for is mentioned, once', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const full = vi.spyOn(browserBackend, 'write').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  cache.set('route_data', 1)
  expect(currentToast.value).toBeUndefined()
  cache.set('draft', { remark: 'dent' }, 60)
  expect(currentToast.value?.text).toContain('存储空间不足')
  currentToast.value = undefined
  cache.set('draft', { remark: 'dents' }, 60)
  expect([currentToast.value, cache.get('draft')]).toEqual([undefined, { remark: 'dents' }])
  full.mockRestore()
})
