import { expect, test } from 'vitest'
import { firstFailure } from '@/domain/checks'
import { applicationChecks, restOf, settlementParties } from './settlement'

const ZERO = '结算金额不能为0'
const TOO_MUCH = '结算金额不能大于可结算金额'

test.each<[string | number, number | undefined, string | undefined]>([
  ['', 100, ZERO],
  ['0', 100, ZERO],
  ['-50', 100, ZERO],
  ['-50', 0, ZERO],
  ['1', 0, TOO_MUCH],
  ['13', 12, TOO_MUCH],
  ['12.9', 12, undefined],
  [-500, -500, undefined],
  ['0', -500, ZERO],
  ['-1000', -3000, undefined],
  ['-5000', -3000, TOO_MUCH],
  ['0.5', -3000, TOO_MUCH],
  ['-5000', undefined, undefined],
  ['0', undefined, ZERO],
])('settling %j of %j stops at %s', (totalMoney, balance, text) => {
  expect(firstFailure(applicationChecks(balance), { reviewerUserId: 3, totalMoney })?.text).toBe(text)
})

test('the payee is asked for before the amount', () => {
  expect(firstFailure(applicationChecks(0), {})?.text).toBe('请选择结算对象')
})

test.each([
  [{ operUserId: 4, reviewerUserId: 2 }, '-'],
  [{ operUserId: 4, reviewerUserId: '3' }, '-+'],
  [{ operUserId: null, reviewerUserId: 2 }, '+'],
])('of %o user 3 sees the sides %s', (record, signs) => {
  expect(settlementParties(record, 3).map(({ sign }) => sign)).toEqual([...signs])
})

test.each([
  [5000, 1200.5, 3799.5],
  [5000, 6000, 0],
  [5000, -300, 5000],
  [-3000, -1000, -2000],
  [-3000, -4000, 0],
])('of a balance of %d, %d applied for leave %d', (balance, applied, rest) => {
  expect(restOf(balance, applied)).toBe(rest)
})
