import { expect, it } from 'vitest'
import { resolveIcon, resolveSize } from './icons'

it('matches an alias whole, variation selector included, and draws the unknown as info', () => {
  const names = ['✓', '✓✓', '⛩', '⛩\uFE0F', 'language', 'filter', 'constructor', '']
  expect(names.map((name) => resolveIcon(name).name).join(' ')).toBe(
    'check double-check info landscape language info info info',
  )
})

it('reads a bare size as pixels and passes other units through', () => {
  expect([24, ' 24 ', '2em', ''].map(resolveSize)).toEqual(['24px', '24px', '2em', '20px'])
})
