import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { holdsPermission } from '@/utils/permission'
import { useReminderStore } from '.'

vi.mock('@/platform/feedback', () => ({ showToast: vi.fn() }))
vi.mock('@/utils/permission', () => ({ holdsPermission: vi.fn() }))

beforeEach(() => {
  setActivePinia(createPinia())
  vi.mocked(holdsPermission).mockReturnValue(true)
})

function fetchWith(reply: unknown) {
  fakeServer(() => (Array.isArray(reply) ? { code: 0, data: reply } : reply))
  return useReminderStore().fetchReminders()
}

const urgent = { reminderId: 1, reminderType: 'urgent' }

it('takes the first fetch as the baseline, and then counts each type that a reminder gains', async () => {
  expect(await fetchWith([urgent, null, { reminderType: 'urgent' }])).toMatchObject({
    hasNewReminder: false,
    shouldPlaySound: true,
    newOrderIds: [1],
  })
  expect(useReminderStore().unreadCount).toBe(2)

  const later = [
    { ...urgent, reminderType: 'urgent, time_change', isRead: 1 },
    { reminderId: 0, orderId: 'A:1', reminderType: 'relocation,relocation,other' },
  ]
  expect(await fetchWith(later)).toMatchObject({
    hasNewReminder: true,
    newUrgentCount: 0,
    newRelocationCount: 1,
    newTimeChangeCount: 1,
    newOrderIds: [1, 'A:1'],
  })
  expect((await fetchWith(later)).hasNewReminder).toBe(false)
})

it('reports a failure and keeps the list and the baseline', async () => {
  await fetchWith([urgent])
  expect(await fetchWith({ code: 500 })).toMatchObject({ outcome: 'failed', reminders: [] })
  expect(useReminderStore().reminders).toEqual([urgent])
  expect(await fetchWith([urgent])).toMatchObject({ outcome: 'loaded', hasNewReminder: false })
})

it('tells a refusal from an empty list, and asks nothing without the right', async () => {
  expect((await fetchWith({ code: 403 })).outcome).toBe('refused')
  expect(useReminderStore().isRefused).toBe(true)
  await fetchWith([urgent])
  expect(useReminderStore().isRefused).toBe(false)

  vi.mocked(holdsPermission).mockReturnValue(false)
  const calls = fakeServer()
  expect((await useReminderStore().fetchReminders()).outcome).toBe('refused')
  expect(calls).toEqual([])
  expect(useReminderStore().$state).toMatchObject({ reminders: [], unreadCount: 0, initialized: false })
})
