import { afterEach, expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { cache } from './cache'

afterEach(() => vi.useRealTimers())

test('an entry lasts to the end of its lifetime and is then removed', () => {
  vi.useFakeTimers()
  cache.set('draft', { remark: 'dent' }, 60)
  cache.set('route_data', 0)
  vi.advanceTimersByTime(60_000)
  expect(cache.get('draft')).toEqual({ remark: 'dent' })
  vi.advanceTimersByTime(1)
  expect([cache.get('draft'), storage.get('draft'), cache.get('route_data')]).toEqual([null, undefined, 0])
})

test('what is absent or is no entry reads as null', () => {
  storage.set('broken', '{"value":')
  expect([cache.get('absent'), cache.get('broken')]).toEqual([null, null])
})
