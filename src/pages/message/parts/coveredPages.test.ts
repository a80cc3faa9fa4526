import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { toSupportQueueItem } from '@/domain/im/supportQueue'
import { modals } from '@/platform/feedback/prompts'
import { openTestPage } from '@/testing/testPage'
import { useLeaveGroup } from './group/useLeaveGroup'
import type { Group } from './group/useGroupRecord'
import { provideNewGroup } from './list/newGroup/useNewGroup'
import { useSupportQueue } from './list/useSupportQueue'

const { navigateTo, getTopPage, whenNavigationsSettle, removeConversationMember } = vi.hoisted(() => ({
  navigateTo: vi.fn(),
  getTopPage: vi.fn(),
  whenNavigationsSettle: vi.fn(),
  removeConversationMember: vi.fn(),
}))
vi.mock('@/api/im/groups', () => ({
  checkGroupManagePermission: async () => ({ data: { hasPermission: true } }),
  createGroupConversationWithOrder: async () => ({ data: { conversationId: 7 } }),
  removeConversationMember,
}))
vi.mock('@/api/im/support', () => ({
  claimSupportConversation: async () => ({}),
  getSupportQueue: async () => ({ rows: [] }),
}))
vi.mock('@/platform/pages', async (original) => ({
  ...(await original<object>()),
  getTopPage,
  whenNavigationsSettle,
}))
vi.mock('@/utils/tab', () => ({ tab: { navigateTo } }))
vi.mock('@/utils/permission', async (original) => ({ ...(await original<object>()), guard: () => true }))

beforeEach(() => {
  vi.resetAllMocks()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
})
afterEach(() => vi.useRealTimers())

it.each([true, false])('opens a new group only while the list is on screen (%s)', async (isVisible) => {
  const { exposed, page } = await openTestPage('/pages/message/index', provideNewGroup)
  await vi.advanceTimersByTimeAsync(0)
  exposed.newGroupName.value = '接机'
  exposed.memberIds.value = [4]
  await exposed.confirmCreateGroup()
  // Another chat may have been tapped, and be about to open.
  whenNavigationsSettle.mockImplementation(async () => page.setVisible(isVisible))
  await vi.advanceTimersByTimeAsync(1000)
  expect(navigateTo).toHaveBeenCalledTimes(Number(isVisible))
})

it.each([true, false])('opens a claimed chat only while the list is on screen (%s)', async (isVisible) => {
  const { exposed, page } = await openTestPage('/pages/message/index', () => useSupportQueue(async () => {}))
  whenNavigationsSettle.mockImplementation(async () => page.setVisible(isVisible))
  await exposed.claimSupport(toSupportQueueItem({ conversationId: 7 }))
  expect(navigateTo).toHaveBeenCalledTimes(Number(isVisible))
})

it('leaves no group on a yes that was given over another chat', async () => {
  const { exposed } = await openTestPage('/pages/message/groupManage', () =>
    useLeaveGroup({ chatId: '7', myUserId: 4, canLeaveGroup: true } as Group),
  )
  const leaving = exposed.leaveGroup()
  getTopPage.mockReturnValue({ path: '/pages/message/chat' })
  modals.waiting[0]?.answer(true)
  await leaving
  expect(removeConversationMember).not.toHaveBeenCalled()
})
