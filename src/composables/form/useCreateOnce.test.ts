import { expect, test, vi } from 'vitest'
import type { FormRecord } from '@/domain/form/record'
import { openTestPage, toastText } from '@/testing/testPage'
import { useCreateOnce } from './useCreateOnce'

type Ticket = FormRecord & { photo: string[] }

const ticket = (photo: string): Ticket => ({ orderId: 'A1', photo: [`https://store/images/fine/${photo}`] })
const ours = ticket('new.jpg')

/** The first try has ended without a reply; `rows` are the order's records by now. */
async function afterLostReply(rows: Ticket[], { sent = ours, inherited = null as Ticket | null } = {}) {
  const api = {
    add: vi.fn(async () => {}).mockRejectedValueOnce(new Error('timeout')),
    update: vi.fn(async () => {}),
    list: vi.fn(async () => ({ rows })),
  }
  const { exposed: create } = await openTestPage('/fine', () => useCreateOnce<Ticket>(api, () => inherited))
  await expect(create(sent)).rejects.toThrow('timeout')
  api.add.mockClear()
  return { api, create }
}

test('an unchanged form that was stored sends nothing more', async () => {
  const { api, create } = await afterLostReply([{ ...ours, id: 8, status: 2 }])
  await create(ours)
  expect([api.add.mock.calls, api.update.mock.calls]).toEqual([[], []])
})

test("neither the order's other records nor the one that was copied pass for ours", async () => {
  const inherited = ticket('old.jpg')
  const sent = { ...ours, photo: [...inherited.photo, ...ours.photo] }
  const { api, create } = await afterLostReply([inherited, ticket('other.jpg')], { sent, inherited })
  await create(sent)
  expect(api.add).toHaveBeenCalledOnce()
})

test('nothing is sent while it cannot be told whether the first try was stored', async () => {
  const { api, create } = await afterLostReply([])
  api.list.mockRejectedValueOnce(new Error('offline'))
  await expect(create(ours)).rejects.toThrow('offline')
  expect(api.add).not.toHaveBeenCalled()
})

test('a later change neither reopens a reviewed record nor passes as saved', async () => {
  const { api, create } = await afterLostReply([{ ...ours, id: 8, status: 2 }])
  await expect(create({ ...ours, remark: 'later' })).rejects.toThrow()
  expect(toastText()).toBe('记录已提交，但之后的修改未能保存')
  expect([api.add.mock.calls, api.update.mock.calls]).toEqual([[], []])
})
