import { expect, test } from 'vitest'
import { isSame } from './sameContent'

test.each([
  [1100, '1100.00', true],
  [null, undefined, true],
  ['', [], true],
  ['https://files.test/Ken Sato.jpg?sign=1', 'https://files.test/Ken Sato.jpg?token=2', true],
  ['成田 300 わ 12-34', '成田300わ12-34', true],
  ['2026-05-03 10:00:00', '2026-05-03T10:00:00', true],
  [{ b: 1, a: '2', updateTime: 1 }, { a: 2, b: 1 }, true],
  [[{ money: 1 }], [{ id: 7, money: '1' }], true],
  [0, null, false],
  ['007', '7', false],
  ['1234567890123456789', '1234567890123456788', false],
  ['https://files.test/download?id=1', 'https://files.test/download?id=2', false],
  [[{ id: 6 }], [{ id: 7 }], false],
  [[{ id: 6 }], [{ id: 6 }, { id: 7 }], false],
])('%j and %j: the same content is %s', (a, b, expected) => {
  expect(isSame(a, b)).toBe(expected)
})
