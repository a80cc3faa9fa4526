/*
 * Checks how numbers are grouped, an order number is split and a match type is named.
 */
import { expect, test } from 'vitest'
import { formatMatchType, formatNumberWithCommas, splitLastFiveChars } from './format'

test.each([
  [1234567, '1,234,567'],
  [-1234.5678, '-1,234.5678'],
  ['999', '999'],
  [0, 0],
  [null, null],
])('%s is grouped as %s', (value, text) => {
  expect(formatNumberWithCommas(value)).toBe(text)
})

test('a short order number is all ending', () => {
  expect(splitLastFiveChars('MV240312345')).toEqual({ prefix: 'MV2403', lastFive: '12345' })
  expect(splitLastFiveChars('345')).toEqual({ prefix: '', lastFive: '345' })
})

test('only the known numbers name a match type', () => {
  // The text "8" is refused for its type, and 10 lies past the last label, at index 9.
  expect([8, '8', 10].map(formatMatchType)).toEqual(['人工派车', undefined, undefined])
})
