/*
 * Checks that case and surrounding spaces are ignored; the first read needs a storage in which no
 * size was saved yet.
 */
import { expect, test } from 'vitest'
import { getImFontClass, loadImFontSize, saveImFontSize } from './imFontScale'

test('a size is kept in its normal form, and anything else reads as normal', () => {
  expect(loadImFontSize()).toBe('normal')
  expect([saveImFontSize(' Small '), loadImFontSize()]).toEqual(['small', 'small'])
  expect(['LARGE', 'huge', undefined].map(getImFontClass)).toEqual([
    'im-font-large',
    'im-font-normal',
    'im-font-normal',
  ])
})
