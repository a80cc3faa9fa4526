/*
 * Checks that stored values keep their types and outlast a failed write.
 */
import { expect, it, vi } from 'vitest'
import { loadStorage, storage } from '.'
import { browserBackend } from './browser'

it('keeps the types of values across a restart', async () => {
  // The inner quotes make this a JSON text, so it comes back as '12', not the number 12.
  localStorage.setItem('text', '"12"')
  localStorage.setItem('list', '[12]')
  await loadStorage()
  expect([storage.get('text'), storage.get('list'), storage.get('missing')]).toEqual(['12', [12], undefined])
})

it('keeps a value for this run when the device is full', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // `set` fills the map before this throws.
  vi.spyOn(browserBackend, 'write').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  storage.set('draft', { remark: 'typed' })
  expect(storage.get('draft')).toEqual({ remark: 'typed' })
})
