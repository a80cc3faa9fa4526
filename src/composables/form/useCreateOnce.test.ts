import { expect, test, vi } from 'vitest'
import { formatDate, HOUR_MS } from '@/domain/dates'
import type { FormRecord } from '@/domain/form/record'
import { currentToast } from '@/platform/feedback/notices'
import { heldReply } from '@/testing/fakeServer'
import { openTestPage, toastText } from '@/testing/testPage'
import { noteServerTime } from '@/utils/clock'
import { NETWORK_ERROR } from '@/utils/request/errors'
import { useCreateOnce } from './useCreateOnce'

type Ticket = FormRecord & { photo: string[] }

const ticket = (photo: string): Ticket => ({ orderId: 'A1', photo: [`https://store/images/fine/${photo}`] })
const ours = ticket('Ken Sato-new.jpg')

/** The first try has failed; `rows` are the order's records by now. */
async function afterFailedTry(
  rows: Ticket[],
  { sent = ours, inherited = null as Ticket | null, failure = NETWORK_ERROR as unknown } = {},
) {
  const api = {
    add: vi.fn(async () => {}).mockRejectedValueOnce(failure),
    list: vi.fn(async () => ({ rows })),
  }
  const { exposed } = await openTestPage('/fine', () => useCreateOnce<Ticket>(api, () => inherited))
  await expect(exposed.create(sent)).rejects.toBe(failure)
  api.add.mockClear()
  return { api, ...exposed }
}

test.each([NETWORK_ERROR, { code: 504 }])(
  'a form that was stored behind %j is not sent again',
  async (failure) => {
    const { api, create } = await afterFailedTry(
      [{ ...ticket('Ken Sato-new.jpg?sign=2'), id: 8, status: 2 }],
      { failure },
    )
    await create(ours)
    expect([api.add.mock.calls, toastText()]).toEqual([[], undefined])
  },
)

test('nor is it days later, as its draft may last that long', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const { api, create } = await afterFailedTry([{ ...ours, id: 8 }])
  vi.setSystemTime(inHours(29 * 24))
  await create(ours)
  expect(api.add).not.toHaveBeenCalled()
  vi.useRealTimers()
})

test('whoever files a form without an upload has to look whether it was stored', async () => {
  await afterFailedTry([], { sent: { ...ours, photo: [] } })
  expect(toastText()).toBe('未收到答复，可能已创建，请先查看列表')
})

const inHours = (hours: number) => new Date(Date.now() + hours * HOUR_MS)
const [yesterday, soon, later] = [-24, 0.5, 2].map((hours) => formatDate(inHours(hours), true))

test.each([
  ['made since', {}, {}, 0],
  ['with the time of a slow phone', {}, { createTime: soon }, 0],
  ['of another day', {}, { createTime: yesterday }, 1],
  ['of the day that was picked', { createTime: yesterday }, { createTime: yesterday }, 0],
  ['by a colleague', {}, { nickName: 'Mei' }, 1],
])('the same form without an upload is told by a record %s', async (_, filled, stored, adds) => {
  noteServerTime(inHours(1).toUTCString())
  const sent = { ...ours, photo: [], remark: 'dent', createTime: null, ...filled }
  const record = { ...sent, id: 8, nickName: 'Ken', createTime: later, ...stored }
  const { api, create } = await afterFailedTry([record], { sent })
  await create(sent)
  expect(api.add).toHaveBeenCalledTimes(adds)
})

test('after a plain refusal nothing is looked up', async () => {
  const { api, create } = await afterFailedTry([ours], { failure: { code: 500 } })
  await create(ours)
  expect(api.list).not.toHaveBeenCalled()
  expect(api.add).toHaveBeenCalledOnce()
})

test('no other record, no copied one and no reversed one passes for ours', async () => {
  const inherited = ticket('old.jpg')
  const sent = { ...ours, photo: [...inherited.photo, ...ours.photo] }
  const rows = [inherited, ticket('Ken Sato-other.jpg'), { ...ours, status: 9 }]
  const { api, create } = await afterFailedTry(rows, { sent, inherited })
  await create(sent)
  expect(api.add).toHaveBeenCalledOnce()
})

test('nothing is sent while the lookup gets no answer, but a refused lookup does not lock the form', async () => {
  const { api, create } = await afterFailedTry([])
  api.list.mockRejectedValueOnce(NETWORK_ERROR).mockRejectedValueOnce({ code: 500 })
  await expect(create(ours)).rejects.toBe(NETWORK_ERROR)
  expect([api.add.mock.calls, toastText()]).toEqual([[], '无法确认上次是否已提交，请稍后重试'])
  await create(ours)
  expect(api.add).toHaveBeenCalledOnce()
})

test("after a lost reply the user's later change is reported as not saved", async () => {
  const { api, create } = await afterFailedTry([{ ...ours, id: 8, status: 0 }])
  await create({ ...ours, remark: 'later' })
  expect([api.add.mock.calls, toastText()]).toEqual([[], '记录已提交，但之后的修改未能保存'])
})

test('a form that was left before the answer and opened anew is not filed twice', async () => {
  const filing = heldReply()
  const api = { add: vi.fn(() => filing.reply), list: async () => ({ rows: [ours] }) }
  const open = () => openTestPage('/fine', () => useCreateOnce<Ticket>(api, () => null))
  const left = await open()
  const filed = left.exposed.create(ours)
  left.wrapper.unmount()
  const anew = await open()
  filing.release({})
  await filed
  await anew.exposed.create(ours)
  expect(api.add).toHaveBeenCalledOnce()
})

test.each([
  ['without an upload', { ...ours, photo: [] }],
  ['that cannot be looked up', ours],
])('whoever takes up a form %s after a try without an answer has to look', async (_, sent) => {
  const { api, wasFiled } = await afterFailedTry([], { sent })
  currentToast.value = undefined
  api.list.mockRejectedValue(NETWORK_ERROR)
  expect([await wasFiled(sent), toastText()]).toEqual([false, '未收到答复，可能已创建，请先查看列表'])
})
