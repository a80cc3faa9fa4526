import { afterEach, expect, it, vi } from 'vitest'
import { useImStore } from '@/store/modules/im'
import { openTestPage } from '@/testing/testPage'
import type { Group } from './useGroupRecord'
import { useLeaveGroup } from './useLeaveGroup'

const reLaunch = vi.hoisted(() => vi.fn())
vi.mock('@/api/im', () => ({ removeConversationMember: async () => ({}) }))
vi.mock('@/platform/feedback', () => ({ showModal: async () => true, showToast: vi.fn() }))
vi.mock('@/utils/tab', () => ({ tab: { reLaunch } }))
vi.mock('@/utils/permission', async (original) => ({ ...(await original<object>()), guard: () => true }))

afterEach(() => vi.useRealTimers())

it('returns to the list after leaving, but closes no page that has opened above meanwhile', async () => {
  const { exposed, page } = await openTestPage('/pages/message/groupManage', () => {
    vi.spyOn(useImStore(), 'refreshUnreadCount').mockResolvedValue(0)
    return useLeaveGroup({ chatId: '7', myUserId: 4, canLeaveGroup: true } as Group)
  })
  vi.useFakeTimers()
  const leaving = exposed.leaveGroup()
  page.setVisible(false)
  await leaving
  await vi.advanceTimersByTimeAsync(1000)
  expect(reLaunch).not.toHaveBeenCalled()

  page.setVisible(true)
  expect(reLaunch).toHaveBeenCalledExactlyOnceWith('/pages/message/index')
})
