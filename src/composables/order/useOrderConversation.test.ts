import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { navigateTo } from '@/platform/pages'
import { fakeServer, heldReply, type SentCall } from '@/testing/fakeServer'
import { setPermissionSource } from '@/utils/permission'
import { useOrderConversation } from './useOrderConversation'

vi.hoisted(() => vi.stubEnv('APP_FEATURE_IM', '1'))
vi.mock(import('@/platform/pages'), async (original) => ({ ...(await original()), navigateTo: vi.fn() }))

const conversationOf = (orderId: string) => useOrderConversation(() => orderId, { joinAware: true })

beforeEach(() => setPermissionSource(() => ({ roles: ['admin'], permissions: [], menuIds: [] })))

it.each([
  [{ conversationId: 7, isMember: true }, true, false],
  [{ conversationId: 7, canJoin: true }, false, true],
  [{ conversationId: 7 }, false, false],
  [{ isMember: true }, false, false],
])('the status %o can be opened: %s, joined: %s', async (data, canOpen, canJoin) => {
  fakeServer(() => ({ code: 0, data }))
  const conversation = conversationOf('MV1')
  await conversation.loadOrderConversationEntry()
  expect([conversation.canOpenOrderConversation.value, conversation.canJoinOrderConversation.value]).toEqual([
    canOpen,
    canJoin,
  ])
})

it('falls back to the plain entry, and opens the chat with the order number encoded once', async () => {
  fakeServer(({ line }) =>
    line.endsWith('/entry') ? { code: 0, data: { conversationId: 7 } } : { code: 500 },
  )
  const conversation = conversationOf(' A&1 ')
  await conversation.loadOrderConversationEntry()
  conversation.openOrderConversation()
  expect(navigateTo).toHaveBeenCalledWith('/pages/message/chat?chatId=7&name=&type=group&orderId=A%261')
})

it('ends as the later of two loads says, and joins once however often it is tapped', async () => {
  const slow = heldReply()
  const calls = fakeServer(() => (calls.length === 1 ? slow.reply : { code: 0, data: { canJoin: true } }))
  const conversation = conversationOf('MV1')
  const earlier = conversation.loadOrderConversationEntry()
  await conversation.loadOrderConversationEntry()
  slow.release({ code: 0, data: null })
  await earlier

  await Promise.all([conversation.joinOrderConversation(), conversation.joinOrderConversation()])
  expect(calls.filter(({ line }) => line.startsWith('POST'))).toHaveLength(1)
})

it.each([
  ['into the chat', { isMember: true }, () => ({ code: 500 })],
  ['to join it', { canJoin: true }, () => ({ code: 500 })],
  // Whoever may only join is in no conversation yet.
  [
    'to join it',
    { canJoin: true },
    ({ line }: SentCall) => ({ code: line.endsWith('/entry') ? 0 : 500, data: { isMember: false } }),
  ],
])('leaves the way %s when a later lookup fails, but not for another order', async (_, way, failure) => {
  let orderId = 'MV1'
  const conversation = useOrderConversation(() => orderId, { joinAware: true })
  const { canOpenOrderConversation: canOpen, canJoinOrderConversation: canJoin } = conversation
  fakeServer(() => ({ code: 0, data: { conversationId: 7, ...way } }))
  await conversation.loadOrderConversationEntry()

  fakeServer(failure)
  await conversation.loadOrderConversationEntry()
  expect(canOpen.value || canJoin.value).toBe(true)
  orderId = 'MV2'
  await conversation.loadOrderConversationEntry()
  expect(canOpen.value || canJoin.value).toBe(false)
})

it('opens no chat for a join that is answered after the page has closed', async () => {
  const data = { conversationId: 7, isMember: true, canJoin: true }
  fakeServer(() => ({ code: 0, data }))
  vi.mocked(navigateTo).mockClear()
  const page = effectScope()
  const conversation = page.run(() => conversationOf('MV1'))
  await conversation?.loadOrderConversationEntry()

  const joining = conversation?.joinOrderConversation()
  page.stop()
  await joining
  expect(navigateTo).not.toHaveBeenCalled()
})
