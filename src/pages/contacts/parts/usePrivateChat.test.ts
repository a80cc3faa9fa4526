import { expect, it, vi } from 'vitest'
import { openTestPage } from '@/testing/testPage'
import { usePrivateChat } from './usePrivateChat'

const navigateTo = vi.hoisted(() => vi.fn())
vi.mock('@/api/im/conversations', () => ({
  getPrivateConversationByUser: async () => ({ data: { conversationId: 7 } }),
}))
vi.mock('@/utils/tab', () => ({ tab: { navigateTo } }))
vi.mock('@/utils/permission', async (original) => ({ ...(await original<object>()), guard: () => true }))

it('opens no chat over a page that has covered the contacts meanwhile', async () => {
  const { exposed, page } = await openTestPage('/pages/contacts/index', () => ({ open: usePrivateChat() }))
  await exposed.open({ userId: 4 })
  expect(navigateTo).toHaveBeenCalledOnce()

  const opening = exposed.open({ userId: 4 })
  page.setVisible(false)
  await opening
  expect(navigateTo).toHaveBeenCalledOnce()
})
