/*
 * Exercises the user rules at their limits: profile fields, password length, driver's age, avatar
 * addresses, the crop frame and wallet totals. Form rules run through `firstFailure`, where
 * undefined means that the value passed.
 */
import { expect, test } from 'vitest'
import { firstFailure } from '@/domain/checks'
import { passwordChecks } from './credentials'
import { frameSize, moveEdges, moveFrame, startFrame } from './cropFrame'
import { driverChecks, toApplicationBody } from './driverApplication'
import { profileChecks, resolveAvatar } from './profile'
import { walletTotal } from './wallet'

test.each([
  ['phonenumber', '13800000000', undefined],
  ['phonenumber', '', '手机号码不能为空'],
  ['phonenumber', '12800000000', '请输入正确的手机号码'],
  ['phonenumber', '138000000001', '请输入正确的手机号码'],
  ['phonenumber', '+8613800000000', '请输入正确的手机号码'],
  ['email', 'ken.t+car@mail.co.jp', undefined],
  ['email', 'ken@mail', '请输入正确的邮箱地址'],
])('the profile’s %s "%s" gives %s', (field, value, text) => {
  expect(firstFailure(profileChecks[field] ?? [], { [field]: value })?.text).toBe(text)
})

test('a new password has 6 to 20 characters', () => {
  // Only the new password's own rules run, so the other two fields may stay empty.
  const passes = (length: number) =>
    !firstFailure(passwordChecks.newPassword ?? [], {
      oldPassword: '',
      newPassword: 'x'.repeat(length),
      confirmPassword: '',
    })
  expect([5, 6, 20, 21].filter(passes)).toEqual([6, 20])
})

test('a driver’s age is the whole number that the field starts with, from 18 to 70', () => {
  const form = (age: string) => ({ name: ' ', age, phone: ' ', email: '' })
  // `parseInt` skips the leading space and stops at the point, so " 25.9" counts as 25.
  const accepted = ['17', '18', ' 25.9', '70', '71', '0', 'abc']
    .map(form)
    .filter((typed) => !firstFailure(driverChecks, typed))
  expect(accepted.map((typed) => toApplicationBody(typed).age)).toEqual([18, 25, 70])
})

test('only a "/profile" avatar lies below the API root', () => {
  const resolved = ['/profile/a.png', '//cdn/a.png', '/static/a.png', null].map((avatar) =>
    resolveAvatar(avatar, 'ROOT'),
  )
  expect(resolved).toEqual(['ROOT/profile/a.png', '//cdn/a.png', '/static/a.png', ''])
})

test('the crop frame stops at the borders, and an edge at its opposite', () => {
  // An inset of 50 on every side, leaving a frame of 260 by 260.
  const frame = startFrame(360)
  // The movement is cut to -50 and 50, the room left on those sides.
  expect(moveFrame(frame, { x: -80, y: 999 })).toEqual({ cutL: 0, cutR: 100, cutT: 100, cutB: 0 })
  // Only `cutR` is named, so `y` has no effect; the edge stops at 360 - 50 = 310.
  expect(frameSize(moveEdges(frame, ['cutR'], { x: -999, y: -20 }, 360), 360)).toEqual({
    width: 0,
    height: 260,
  })
  expect(moveEdges(frame, ['cutL', 'cutT'], { x: 999, y: -999 }, 360)).toEqual({
    ...frame,
    cutL: 310,
    cutT: 0,
  })
})

test('a wallet total rounds halves away from zero and skips what is no number', () => {
  // `Math.round(-100.5)` alone would give -100. The settable amount is not read for "inReview".
  expect(walletTotal({ cashMoney: '-100.5', expenseMoney: 'n/a', settableCashMoney: 7 }, 'inReview')).toBe(
    -101,
  )
})
