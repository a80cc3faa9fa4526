import { beforeEach, expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import { installStore, useUserStore } from '@/store'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import { removeToken } from '@/utils/auth'
import { useSupportQueueStore } from './supportQueue'

vi.mock('@/config', async (original) => {
  vi.stubEnv('APP_FEATURE_IM', 'on')
  return original()
})

installStore(createApp({}))
const queue = useSupportQueueStore()
const waiting = (...ids: number[]) => ({ code: 0, data: ids.map((conversationId) => ({ conversationId })) })

function poll(reply: unknown) {
  fakeServer(() => reply)
  return queue.fetchQueue({ enableSound: true })
}

beforeEach(() => {
  queue.resetQueue()
  useUserStore().$patch({ permissions: ['support:conversation:claim'] })
})

it('asks for a sound when somebody new waits, not when the queue stays or shrinks', async () => {
  const sounds = []
  for (const ids of [[1, 2], [1, 2], [1, 2, 3], [2, 3], [3, 4], []])
    sounds.push((await poll(waiting(...ids))).shouldPlaySound)
  expect(sounds).toEqual([true, false, true, false, true, false])
})

it.each([
  ['leaves out who was claimed since', waiting(2), [2]],
  ['counts if the newer question failed', { code: 500 }, [1, 2, 3]],
])('an older answer that comes last %s', async (_, newer, ids) => {
  await poll(waiting(1, 2))
  const { reply, release } = heldReply()
  const calls = fakeServer(() => (calls.length > 1 ? newer : reply))
  const late = queue.fetchQueue({ enableSound: true })
  await queue.fetchQueue()
  release(waiting(1, 2, 3))
  expect((await late).shouldPlaySound).toBe(ids.length > 2)
  expect(queue.items.map(({ conversationId }) => conversationId)).toEqual(ids)
})

it('keeps its items through a failure, but stops asking after a refusal', async () => {
  await poll({ code: 0, data: [{ conversationName: '王五 （客服：李四）' }, {}] })
  const { items } = await poll({ code: 500, msg: '系统异常' })
  expect(items.map(({ conversationName }) => conversationName)).toEqual(['王五', '客服会话'])

  await poll({ code: 403 })
  expect([queue.items, queue.initialized, queue.enabled]).toEqual([[], false, true])

  await poll({ code: 400, msg: '没有权限' })
  expect([(await poll(waiting(1))).unreadCount, queue.enabled]).toEqual([0, false])
})

it('shows nothing for a role alone, nor a reply that outlives the sign-in', async () => {
  const { reply, release } = heldReply()
  const late = poll(reply)
  removeToken()
  release(waiting(1))
  expect((await late).unreadCount).toBe(0)

  useUserStore().$patch({ permissions: [], roles: ['admin'] })
  expect((await poll(waiting(1))).unreadCount).toBe(0)
})
