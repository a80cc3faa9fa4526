import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, watchSyncEffect } from 'vue'
import { mapMessageRow } from '@/domain/im/messageRow'
import { setLocale } from '@/locales'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/modules/user'
import { openTestPage, toastText } from '@/testing/testPage'
import { forwardTo } from './forward/sending'
import { useTranslation } from './useTranslation'

const api = vi.hoisted(() => ({ sendMessage: vi.fn(), translateMessage: vi.fn() }))
vi.mock('@/api/im', () => api)
vi.mock('@/utils/permission', async (original) => ({
  ...(await original<object>()),
  can: () => true,
  guard: () => true,
}))

const CACHE = 'im_message_translate_cache_b_'

const row = (messageId: number | string, content: string, messageType = 1) =>
  mapMessageRow({ messageId, content, messageType }, { mode: 'live' })

beforeEach(() => {
  setActivePinia(createPinia())
  setLocale('zh')
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  api.sendMessage.mockReset().mockResolvedValue({})
  api.translateMessage.mockReset().mockResolvedValue({ data: { translatedText: ' 你好 ' } })
})

const posted = () => api.sendMessage.mock.calls.map(([body]) => `${body.conversationId}${body.content}`)

test('a forward counts what was sent, not what was picked', async () => {
  const localPicture = row(2, 'file:///a.jpg', 2)
  await forwardTo([8, 9], [row(1, 'a'), localPicture, row(3, 'c')])
  expect([posted(), toastText()]).toEqual([['8a', '8c', '9a', '9c'], '已转发2条到2个会话'])
  await forwardTo([8], [localPicture])
  expect(toastText()).toBe('所选消息暂不支持转发')
})

test("a failure ends its own conversation's share of a forward, and no other", async () => {
  api.sendMessage.mockResolvedValueOnce({}).mockRejectedValueOnce('down')
  await forwardTo([8, 9], [row(1, 'a'), row(2, 'b'), row(3, 'c')])
  expect([posted(), toastText()]).toEqual([['8a', '8b', '9a', '9b', '9c'], '成功1个，失败1个'])
  api.sendMessage.mockRejectedValue('down')
  await forwardTo([8], [row(1, 'a')])
  expect(toastText()).toBe('转发失败')
})

test('a forward is repeated under its client ids until it has gone through, and then sent anew', async () => {
  const messages = [row(1, 'a'), row(2, 'b')]
  api.sendMessage.mockResolvedValueOnce({}).mockRejectedValueOnce('the reply was lost')
  for (let round = 0; round < 3; round++) await forwardTo([5], messages)
  const [first, second, ...later] = api.sendMessage.mock.calls.map(([{ clientMsgId }]) => clientMsgId)
  expect(later.slice(0, 2)).toEqual([first, second])
  expect(new Set([first, second, ...later]).size).toBe(4)
})

test('a forward that had arrived unheard and was recalled arrives again', async () => {
  api.sendMessage
    .mockRejectedValueOnce('the reply was lost')
    .mockResolvedValueOnce({ data: { isRecalled: 1 } })
  for (let round = 0; round < 2; round++) await forwardTo([5], [row(1, 'a')])
  const [first, second, third] = api.sendMessage.mock.calls.map(([{ clientMsgId }]) => clientMsgId)
  expect([second === first, third && third !== first]).toEqual([true, true])
})

async function openTranslation(stored?: unknown) {
  const { exposed } = await openTestPage('/pages/message/chat', () => {
    useUserStore().$patch({ userId: 4 })
    storage.set(`${CACHE}4`, stored)
    return useTranslation()
  })
  return exposed
}

test('a translation is asked for once for each language, text and user', async () => {
  const { toggleMessageTranslation: toggle, getVisibleTranslation: shown } = await openTranslation('[1]')
  const hello = row(512, 'Hello')
  await Promise.all([toggle(hello), toggle(hello)])
  expect(JSON.parse(storage.getText(`${CACHE}4`))).toMatchObject({
    '512::cn': { translatedText: '你好', sourceText: 'Hello', toLang: 'cn', visible: true },
  })
  await toggle(hello)
  expect(shown(hello)).toBe('')
  await toggle(hello)
  expect([shown(hello), shown(row(512, 'Bye'))]).toEqual(['你好', ''])
  expect(api.translateMessage).toHaveBeenCalledOnce()

  setLocale('ja')
  expect(shown(hello)).toBe('')
  setLocale('zh')
  for (const [userId, text] of [
    [5, ''],
    [4, '你好'],
  ] as const) {
    useUserStore().$patch({ userId })
    await nextTick()
    expect(shown(hello)).toBe(text)
  }
})

test('a translation wakes no other message', async () => {
  const translation = await openTranslation()
  const other = vi.fn(() => void translation.getVisibleTranslation(row(2, 'Bye')))
  const stop = watchSyncEffect(other)
  await translation.toggleMessageTranslation(row(1, 'Hello'))
  stop()
  expect(other).toHaveBeenCalledOnce()
})

test('a message on its way, or a refusal, leaves no record and no mark', async () => {
  const translation = await openTranslation(JSON.stringify({ '1::cn': null }))
  await translation.toggleMessageTranslation(row('4_17_ab', 'Hello'))
  expect(toastText()).toBe('消息发送中，请稍后再试')
  api.translateMessage.mockRejectedValue(new Error('down'))
  await translation.toggleMessageTranslation(row(1, 'Hello'))
  expect([toastText(), translation.getMessageTranslationMenuText(row(1, 'Hello'))]).toEqual([
    '翻译失败',
    '翻译',
  ])
  expect(storage.get(`${CACHE}4`)).toBe('{"1::cn":null}')
})
