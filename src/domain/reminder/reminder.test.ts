import { expect, it } from 'vitest'
import { firstFailure } from '@/domain/checks'
import { bannerMessage } from './banner'
import { isRead } from './reminder'
import { formatTimeRange, isOverdue, scheduleChecks, toScheduleForm } from './schedule'

it('reads the flag in every form that the server sends', () => {
  const readFlags = [true, 1, '1', 'yes', 'TRUE', {}]
  const unreadFlags = [false, 0, '0', ' False ', 'null', '', null, undefined]
  expect([...readFlags, ...unreadFlags].filter((flag) => isRead({ isRead: flag }))).toEqual(readFlags)
})

it.each([
  [{ urgentCount: 2.9, timeChangeCount: '1' }, '有 2 个紧急单、1 个时间变更单待处理'],
  [{ relocationCount: 1 }, '有 1 个挪车单待处理'],
  [{ urgentCount: -1, relocationCount: 'x', timeChangeCount: 0.5 }, ''],
])('words the banner for %j', (counts, message) => expect(bannerMessage(counts)).toBe(message))

it.each([
  ['2026-05-03 10:00:00', '2026-05-04 12:00:00', '2026-05-03 10:00 - 12:00'],
  ['2026-05-03', null, '2026-05-03'],
  [null, null, '时间待定'],
])('writes the times %s to %s', (startTime, endTime, text) => {
  expect(formatTimeRange({ id: 1, startTime, endTime })).toBe(text)
})

it.each([
  [0, '2026-05-03 09:59:00', true],
  [0, '2026-05-03 10:00:00', false],
  [0, null, true],
  [1, '2026-05-03 09:59:00', false],
])('at ten, a schedule of status %i from %s is overdue: %s', (status, startTime, overdue) => {
  expect(isOverdue({ id: 1, status, startTime }, new Date(2026, 4, 3, 10))).toBe(overdue)
})

it.each([
  [{ title: '  ' }, '请输入日程标题'],
  [{ endTime: '2026-05-03 09:59:00' }, '结束时间不能早于开始时间'],
  [{ endTime: '2026-05-03 10:00:00' }, undefined],
])('checks a schedule with %j', (fields, text) => {
  const form = toScheduleForm({ title: '点検', ...fields }, '2026-05-03 10:00:30')
  expect(firstFailure(scheduleChecks, form)?.text).toBe(text)
})
