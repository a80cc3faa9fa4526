import { expect, it } from 'vitest'
import { amountText, isExpired } from './payment'

const NOON = new Date(2026, 4, 2, 12).getTime()

it.each([
  ['2026-05-02 12:00:01', false],
  [new Date(NOON + 1000).toISOString(), false],
  [NOON + 1000, false],
  ['2026-05-02 12:00:00', true],
  ['soon', true],
  ['', true],
  [null, true],
])('at noon a link good until %s has expired: %s', (paymentSessionExpiryTime, expired) => {
  expect(isExpired({ paymentSessionExpiryTime }, NOON)).toBe(expired)
})

it.each([
  [{ amount: 0, currency: 'JPY' }, '0 JPY'],
  [{ amount: 5000 }, '5000'],
  [{}, ''],
])('the amount of %o reads "%s"', (payment, text) => {
  expect(amountText(payment)).toBe(text)
})
