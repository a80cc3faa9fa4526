import { flushPromises } from '@vue/test-utils'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { createStockBillItem, type GoodsRow } from '@/domain/erp/goodsRow'
import type { ErpBill } from '@/domain/erp/records'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import { openTestPage, toastText } from '@/testing/testPage'
import { leavePage, tab } from '@/utils/tab'
import { purchaseOrders } from '../order/kinds'
import { useErpEdit } from './useErpEdit'
import { useRowStock } from './useRowStock'

vi.mock('@/utils/pause', () => ({ pause: async () => {} }))
vi.mock('@/utils/tab', () => ({ tab: { redirectTo: vi.fn(() => 'done') }, leavePage: vi.fn() }))

afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
})

async function openEditPage(query = '') {
  const kind = purchaseOrders()
  const { exposed, page, wrapper } = await openTestPage(`/pages/erp/purchase/edit${query}`, () =>
    useErpEdit(kind, {
      toForm: ({ id, remark, items }: ErpBill) => ({ id, remark, items }),
      checks: () => [],
      toBody: (form) => ({ ...form }),
      optionCalls: {},
    }),
  )
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  async function press(key: 'save' | 'cancel') {
    exposed.shell.value.onAction({ key, label: '', type: 'info' })
    await flushPromises()
  }
  return { ...exposed, page, wrapper, press }
}

describe('an edit page', () => {
  it('creates once, however the footer is tapped before it leaves', async () => {
    const calls = fakeServer(() => ({ code: 0, data: 7 }))
    const { press } = await openEditPage()
    await Promise.all([press('save'), press('save')])
    await vi.waitFor(() => expect(toastText()).toBe('创建成功'), { interval: 1 })
    await press('save')
    await press('cancel')
    await vi.advanceTimersByTimeAsync(300)
    expect(calls).toHaveLength(1)
    expect(tab.redirectTo).toHaveBeenCalledExactlyOnceWith('/pages/erp/purchase/detail?id=7')
    expect(leavePage).not.toHaveBeenCalled()
  })

  it('replaces no page that has opened above it, and moves on when it is back on top', async () => {
    fakeServer(() => ({ code: 0, data: 7 }))
    const { press, page } = await openEditPage()
    await press('save')
    page.setVisible(false)
    await vi.waitFor(() => expect(toastText()).toBe('创建成功'), { interval: 1 })
    vi.advanceTimersByTime(300)
    expect(tab.redirectTo).not.toHaveBeenCalled()
    page.setVisible(true)
    await flushPromises()
    expect(tab.redirectTo).toHaveBeenCalledOnce()
  })

  it('goes on as the edit of a record that an unanswered try has made', async () => {
    const stored: ErpBill[] = [{ id: 8, remark: 'theirs', items: [] }]
    const calls = fakeServer(({ line, body }) => {
      if (line.includes('/page')) return { code: 0, data: { list: stored } }
      if (line.startsWith('GET')) return { code: 0, data: stored.find(({ id }) => line.endsWith(`=${id}`)) }
      if (line.startsWith('POST')) stored.push({ ...(body as ErpBill), id: 9 })
      return { code: line.startsWith('POST') ? 504 : 0 }
    })
    const { press, form } = await openEditPage()
    for (const remark of ['mine', 'corrected']) {
      Object.assign(form, { remark, items: [{ count: 1 }] })
      await press('save')
    }
    await vi.waitFor(() => expect(toastText()).toBe('创建成功'), { interval: 1 })
    await vi.advanceTimersByTimeAsync(300)
    expect(tab.redirectTo).toHaveBeenCalledWith('/pages/erp/purchase/detail?id=9')
    const writes = calls.filter(({ line }) => !line.startsWith('GET')).map(({ body }) => body)
    expect(writes).toMatchObject([{ remark: 'mine' }, { id: 9, remark: 'corrected' }])
  })

  it('takes no earlier bill that says the same for one that an unanswered try has made', async () => {
    const bill = { id: 5, remark: 'alike', items: [] }
    const answers = [{ code: 0, data: 5 }, { code: 504 }, { code: 0, data: 6 }]
    fakeServer(({ line }) => {
      if (line.startsWith('POST')) return answers.shift()
      return { code: 0, data: line.includes('/page') ? { list: [bill] } : bill }
    })
    for (const tries of [1, 2]) {
      const { press, form } = await openEditPage()
      Object.assign(form, { remark: 'alike', items: [] })
      for (let count = 0; count < tries; count++) await press('save')
      await vi.waitFor(() => expect(toastText()).toBe('创建成功'), { interval: 1 })
      await vi.advanceTimersByTimeAsync(300)
    }
    expect(tab.redirectTo).toHaveBeenLastCalledWith('/pages/erp/purchase/detail?id=6')
  })

  it.each([
    ['is refused', false],
    ['fails', Promise.resolve('failed' as const)],
  ] as const)('goes back when opening the new record %s', async (_, outcome) => {
    vi.mocked(tab.redirectTo).mockReturnValueOnce(outcome)
    fakeServer(() => ({ code: 0, data: 7 }))
    const { press } = await openEditPage()
    await press('save')
    await vi.waitFor(() => expect(toastText()).toBe('创建成功'), { interval: 1 })
    await vi.advanceTimersByTimeAsync(300)
    expect(leavePage).toHaveBeenCalledOnce()
  })

  it('goes nowhere once it has been closed', async () => {
    fakeServer(() => ({ code: 0, data: 7 }))
    const { press, wrapper } = await openEditPage()
    await press('save')
    await vi.waitFor(() => expect(toastText()).toBe('创建成功'), { interval: 1 })
    wrapper.unmount()
    vi.advanceTimersByTime(300)
    expect(tab.redirectTo).not.toHaveBeenCalled()
  })

  it.each([
    ['failed', '获取采购订单详情失败', { code: 500 }],
    ['was refused', '获取采购订单详情失败', { code: 403 }],
    ['was empty', '获取采购订单详情失败', { code: 0, data: null }],
    ['is on its way', undefined, heldReply().reply],
  ])('sends nothing while the bill %s', async (_, told, reply) => {
    const calls = fakeServer(() => reply)
    const { press } = await openEditPage('?id=3')
    await press('save')
    expect(toastText()).toBe(told)
    expect(calls.map(({ line }) => line)).toEqual(['GET /erp/purchase-order/get?id=3'])
  })

  it("sends an edit again that was stored or lost without an answer, and none over a colleague's", async () => {
    let stored: ErpBill = { id: 3, remark: 'a', items: [] }
    const answers = ['store', 'lose', 'store']
    const calls = fakeServer(({ line, body }) => {
      if (line.startsWith('GET')) return { code: 0, data: stored }
      // Only the server numbers a new row.
      if (answers.shift() === 'store') stored = { ...(body as typeof stored), items: [{ id: 8 }] }
      return { code: 504 }
    })
    const { press, form } = await openEditPage('?id=3')
    for (const remark of ['b', 'c', 'd']) {
      Object.assign(form, { remark, items: [{}] })
      await press('save')
    }
    const sent = () => calls.filter(({ line }) => line.startsWith('PUT')).map(({ body }) => body)
    expect(sent()).toMatchObject([{ remark: 'b' }, { remark: 'c' }, { remark: 'd' }])

    stored = { id: 3, remark: 'theirs' }
    await press('save')
    expect(toastText()).toBe('本次未提交，但上次的操作可能已成功，请先核对最新内容')
    expect(form.remark).toBe('d')
    expect(sent()).toHaveLength(3)
  })
})

describe("a row's stock", () => {
  const rowOf = (id: number, warehouseId: number): GoodsRow => ({
    ...createStockBillItem('standard', { id }),
    warehouseId,
  })

  it('reaches only the row that asked, and only for its latest question', async () => {
    const replies = [heldReply(), heldReply(), heldReply()]
    const calls = fakeServer(() => replies[calls.length - 1]?.reply)
    const [removed, asking] = [rowOf(1, 1), rowOf(2, 1)]
    const moved = { ...asking, warehouseId: 2 }
    const form = { items: [removed, asking] }
    const syncItemStock = useRowStock(form)

    const lookups = [removed, asking, moved].map((item) => syncItemStock({ item }))
    await vi.waitFor(() => expect(calls).toHaveLength(3))
    form.items = [{ ...moved, count: '4' }]
    for (const index of [2, 1, 0]) {
      replies[index]?.release({ code: 0, data: { count: 10 + index } })
      await lookups[index]
    }
    expect(form.items).toEqual([{ ...moved, count: '4', stockCount: 12 }])
  })

  it('is not taken for 0 when the read is refused', async () => {
    fakeServer(() => ({ code: 403 }))
    const item = { ...rowOf(1, 1), stockCount: 5 }
    const form = { items: [item] }
    await useRowStock(form)({ item })
    expect(form.items).toEqual([item])
  })
})
