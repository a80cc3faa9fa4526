/*
 * Checks the label box's width around both limits: 27 characters would need 635 px and get 620.
 */
import { expect, it } from 'vitest'
import { labelBoxWidth } from './qrCode'

it.each([
  [8, 220],
  [9, 233],
  [26, 612],
  [27, 620],
])('a label of %i characters covers %i px of the code', (length, width) => {
  expect(labelBoxWidth('0'.repeat(length))).toBe(width)
})
