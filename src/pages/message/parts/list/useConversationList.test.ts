import { expect, it, vi } from 'vitest'
import { watch } from 'vue'
import type { ImMessage } from '@/domain/im/message'
import { startChatPhone } from '@/testing/chatPhone'

const { getConversationList, batchMarkAsRead } = vi.hoisted(() => ({
  getConversationList: vi.fn(),
  batchMarkAsRead: vi.fn(),
}))
vi.mock('@/api/im/conversations', () => ({ getConversationList, batchMarkAsRead }))

const group = (conversationId: number) => ({ conversationId, conversationName: '群', unreadCount: 3 })

async function openList() {
  const { im } = await startChatPhone()
  const { createApp } = await import('vue')
  const { bus } = await import('@/platform/bus')
  const { useConversationList } = await import('./useConversationList')
  getConversationList.mockResolvedValue({ rows: [group(1), group(2)], total: 2 })
  const list = await new Promise<ReturnType<typeof useConversationList>>((resolve) => {
    createApp({ setup: () => resolve(useConversationList()), render: () => null }).mount(
      document.createElement('div'),
    )
  })
  await expect.poll(() => im.unreadCount).toBe(6)
  return { im, bus, list }
}

it('follows what group management changes, and has the unread total counted again', async () => {
  const { im, bus, list } = await openList()
  getConversationList.mockResolvedValue({ rows: [group(1), { ...group(2), isFolded: 1 }], total: 2 })

  bus.emit('im:conversation-name-updated', { conversationId: '1', name: '王五（客服：李四）' })
  bus.emit('im:conversation-settings-updated', { conversationId: '2', isFolded: true })
  expect(list.filteredChats.value).toMatchObject([{ id: 1, name: '王五' }])
  expect(list.filteredFoldedGroupChats.value).toMatchObject([{ id: 2 }])
  await expect.poll(() => im.unreadCount).toBe(3)
})

it('sends one request for the refreshes that wait, and no recount after a search', async () => {
  const { list } = await openList()
  getConversationList.mockClear().mockResolvedValue({ rows: [group(2)], total: 1 })

  list.keyword.value = ' 群 '
  await Promise.all([list.search(), list.refreshConversations()])
  expect(getConversationList).toHaveBeenCalledExactlyOnceWith({ pageNum: 1, pageSize: 100, keyword: '群' })
  expect(list.filteredChats.value).toMatchObject([{ id: 2 }])

  list.keyword.value = 'たなk'
  await list.refreshConversations()
  expect(getConversationList).toHaveBeenLastCalledWith({ pageNum: 1, pageSize: 100, keyword: '群' })
})

it('keeps what the user changed while an older list was on its way', async () => {
  const { im, list } = await openList()
  getConversationList.mockImplementationOnce(async () => {
    im.patchConversation(1, { isPinned: true, unread: 0 })
    im.SET_CONVERSATIONS(im.conversations.filter(({ id }) => id !== 2))
    return { rows: [group(1), group(2), group(3)], total: 3 }
  })
  await list.refreshConversations()
  expect(list.filteredChats.value).toMatchObject([
    { id: 1, isPinned: true, unread: 0 },
    { id: 3, isPinned: false, unread: 3 },
  ])
})

it('takes over what changed while it was cut off, also when a recount overtakes the pages', async () => {
  const { im, bus, list } = await openList()
  getConversationList.mockImplementationOnce(async () => {
    im.patchConversation(1, { unread: 4 })
    return { rows: [{ ...group(1), conversationName: '新宿', isPinned: 1 }, group(2)], total: 2 }
  })
  bus.emit('im:reconnected')
  await expect
    .poll(() => list.filteredChats.value)
    .toMatchObject([{ id: 1, name: '新宿', isPinned: true, unread: 4 }, { id: 2 }])
})

it('reloads after a reconnection, without a recount, and leaves the chat on screen read', async () => {
  const { im, bus, list } = await openList()
  im.SET_CURRENT_CONVERSATION(1)
  im.CLEAR_CONVERSATION_UNREAD(1)
  getConversationList.mockClear().mockResolvedValue({ rows: [group(3), group(1)], total: 2 })
  bus.emit('im:reconnected')
  await expect.poll(() => list.filteredChats.value).toMatchObject([{ id: 1, unread: 0 }, { id: 3 }])
  expect(getConversationList).toHaveBeenCalledOnce()
})

it('keeps every page that was read when it reloads, and goes on behind them', async () => {
  const { bus, list } = await openList()
  const all = Array.from({ length: 350 }, (_, index) => group(index + 1))
  getConversationList.mockImplementation(async ({ pageNum = 1, pageSize = 100 }) => ({
    rows: all.slice((pageNum - 1) * pageSize, pageNum * pageSize),
  }))
  await list.refreshConversations()
  await list.shownList.value.loadMore()
  expect(list.filteredChats.value).toHaveLength(200)

  const lengths = new Set<number>()
  watch(list.filteredChats, ({ length }) => lengths.add(length))
  all.unshift(group(999))
  bus.emit('im:reconnected')
  await expect.poll(() => list.filteredChats.value.some(({ id }) => id === 999)).toBe(true)
  await list.shownList.value.loadMore()
  expect([...lengths]).toEqual([200, 300])
})

it('leaves a message unread that came while its conversation was being marked read', async () => {
  const { im, list } = await openList()
  const { handleToggleUnread } = await import('./rowActions')
  batchMarkAsRead.mockImplementation(async () => im.patchConversation(1, { unread: 4 }))
  const [row] = list.filteredChats.value
  if (row) await handleToggleUnread(row)
  expect(list.filteredChats.value).toMatchObject([{ id: 1, unread: 1 }, { id: 2 }])
})

it('lists the conversation of a message without reading the pages again', async () => {
  const { im, bus, list } = await openList()
  const [known] = im.conversations
  if (known) im.UPSERT_CONVERSATION({ ...known, id: 3 })
  getConversationList.mockClear()
  bus.emit('im:newMessage', { conversationId: 3, message: {} as ImMessage })
  expect(list.filteredChats.value).toMatchObject([{ id: 1 }, { id: 2 }, { id: 3 }])
  expect(getConversationList).not.toHaveBeenCalled()
})

it('asks for the list when a message comes for a hidden conversation that could not be fetched', async () => {
  const { im, bus } = await openList()
  im.SET_CONVERSATIONS(im.conversations.filter(({ id }) => id !== 2))
  getConversationList.mockClear()
  bus.emit('im:newMessage', { conversationId: 2, message: {} as ImMessage })
  await expect.poll(() => im.findConversation(2)).toBeDefined()
  expect(getConversationList).toHaveBeenCalledOnce()
})
