import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useImStore } from '@/store/modules/im'
import { useUserStore } from '@/store/modules/user'
import { openTestPage, toastText } from '@/testing/testPage'
import { provideChat } from './context'
import { useConversation } from './useConversation'
import { useReadSync } from './useReadSync'

const { batchMarkAsRead, navigateBack } = vi.hoisted(() => ({
  batchMarkAsRead: vi.fn(),
  navigateBack: vi.fn(),
}))
vi.mock('@/api/im', () => ({ batchMarkAsRead }))
vi.mock('@/utils/tab', () => ({ tab: { navigateBack } }))

const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  batchMarkAsRead.mockReset().mockResolvedValue({})
  navigateBack.mockReset()
})
afterEach(() => vi.useRealTimers())

const openReadSync = () =>
  openTestPage('/pages/message/chat', () => ({
    receipts: vi.spyOn(useImStore(), 'sendReadReceipt').mockImplementation(() => {}),
    ...useReadSync({ chatId: 7 }, { isLoaded: true }),
  }))

test('every sign of reading sends a receipt, but the server is told once in 1.5 s unless that failed', async () => {
  const { noteReading, receipts } = (await openReadSync()).exposed
  async function marksAfter(milliseconds: number) {
    await pass(milliseconds)
    noteReading()
    return batchMarkAsRead.mock.calls.length
  }
  expect([await marksAfter(0), await marksAfter(1499)]).toEqual([1, 1])
  batchMarkAsRead.mockRejectedValueOnce('down')
  expect([await marksAfter(1), await marksAfter(1), await marksAfter(1)]).toEqual([2, 3, 3])
  expect(receipts).toHaveBeenCalledTimes(5)
})

test("a scroll reads 3 s after it began, but not on the heels of the screen's own", async () => {
  const { exposed: read } = await openReadSync()
  for (let step = 0; step < 20; step++) {
    read.noteScroll()
    await pass(500)
  }
  expect(read.receipts).toHaveBeenCalledTimes(3)

  await pass(1800)
  read.noteOwnScroll()
  await pass(200)
  expect(read.receipts).toHaveBeenCalledTimes(3)
  // What came with that scroll is read all the same.
  await pass(3000)
  expect(read.receipts).toHaveBeenCalledTimes(4)
})

test('the server also hears of what came just after a tap had marked the chat', async () => {
  const { exposed: read } = await openReadSync()
  read.noteScroll()
  await pass(2000)
  read.noteReading()
  read.noteScroll()
  await pass(6000)
  expect(batchMarkAsRead).toHaveBeenCalledTimes(2)
})

test('what came into view is marked at once when the page is left, and nothing that comes while it is hidden', async () => {
  const { exposed: read, page } = await openReadSync()
  const marks = () => batchMarkAsRead.mock.calls.length
  read.noteScroll()
  page.setVisible(false)
  expect(marks()).toBe(1)
  read.noteScroll()
  await pass(5000)
  expect(marks()).toBe(1)

  page.setVisible(true)
  read.noteScroll()
  void page.emit('onUnload')
  await pass(5000)
  expect(marks()).toBe(2)
})

const openWithoutUser = () =>
  openTestPage('/pages/message/chat?chatId=7', () => {
    useUserStore().$patch({ userId: '' })
    return provideChat()
  })

test('without a user the chat leaves after ten seconds, but never from under another page', async () => {
  const { page } = await openWithoutUser()
  await pass(9999)
  expect(toastText()).toBeUndefined()
  await pass(1)
  expect(toastText()).toBe('请先登录')
  page.setVisible(false)
  await pass(1500)
  expect(navigateBack).not.toHaveBeenCalled()
  page.setVisible(true)
  expect(navigateBack).toHaveBeenCalledOnce()
})

test('a chat that was left while it waited for the user says nothing and closes nothing', async () => {
  const { wrapper } = await openWithoutUser()
  await pass(9000)
  wrapper.unmount()
  await pass(1500)
  expect(toastText()).toBeUndefined()
  await pass(5000)
  expect(navigateBack).not.toHaveBeenCalled()
})

test.each([
  ['12', 12],
  ['1867654321098765432', '1867654321098765432'],
  ['../1', 0],
])('the chat %s is the conversation %j', async (chatId, id) => {
  const { exposed } = await openTestPage(`/pages/message/chat?chatId=${chatId}`, useConversation)
  expect(exposed.chatId).toBe(id)
})
