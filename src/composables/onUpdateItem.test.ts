import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { createBillApi } from '@/api/erp/billApi'
import { accidentApi } from '@/api/form/accidentApi'
import type { ErpBill } from '@/domain/erp/records'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import { openTestPage } from '@/testing/testPage'
import type { Checked } from '@/utils/checked'
import { setPermissionSource } from '@/utils/permission'
import { useErpPages } from './erp/useErpPages'
import { useRecordList } from './form/useRecordList'

const orders = createBillApi('/erp/purchase-order')
const updateStatus = (id: number, status: number) => orders.updateStatus({ id } as Checked<ErpBill>, status)

/** A list of 12 unaudited bills, read page by page, over a server that the test may change or hold back. */
async function openList(status: number | null = 10) {
  const bills: ErpBill[] = Array.from({ length: 12 }, (_, index) => ({ id: index + 1, status: 10 }))
  const held: Record<string, Promise<unknown>> = {}
  const calls = fakeServer(async ({ line }) => {
    const { pathname, searchParams: query } = new URL(line.split(' ')[1] ?? '', 'http://server')
    const call = pathname.split('/').at(-1) ?? ''
    const bill = bills.find(({ id }) => id === Number(query.get('id')))
    const status = Number(query.get('status'))
    const end = Number(query.get('pageNo')) * 10
    const listed = bills.filter((one) => !status || one.status === status)
    if (call === 'create') bills.unshift({ id: 99, status: 10 })
    if (call === 'update-status' && bill) bill.status = status
    const data = call === 'page' ? { list: listed.slice(end - 10, end), total: listed.length } : { ...bill }
    await held[call]
    return { code: 0, data }
  })
  const { exposed: list, page } = await openTestPage('/pages/erp/purchase/list', () =>
    useErpPages({ status }, orders.list, orders.root),
  )
  await list.reload()
  const ids = () => list.rows.map(({ id }) => id)
  return {
    list,
    ids,
    page,
    bills,
    held,
    reads: () => calls.filter(({ line }) => line.includes('/page')).length,
  }
}

it('changes a row in its place, and reads nothing for it', async () => {
  const { list, ids, reads } = await openList(null)
  await list.loadMore()
  const before = reads()
  await updateStatus(2, 20)
  expect(list.rows[1]).toEqual({ id: 2, status: 20 })
  expect(ids()).toHaveLength(12)
  expect(reads()).toBe(before)
})

it('lets a row go that the filter no longer fits, skips none after it, and finds it again', async () => {
  const { list, ids } = await openList()
  await updateStatus(2, 20)
  expect(list).toMatchObject({ total: 11, rows: { length: 9 } })
  while (list.hasMore) await list.loadMore()
  expect(ids()).toEqual([1, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12])

  await orders.get(2)
  expect(ids()).toHaveLength(11)
  await updateStatus(2, 10)
  await flushPromises()
  expect(ids().slice(0, 3)).toEqual([1, 2, 3])
})

it('skips no row of a page that was read between a change and its answer', async () => {
  const { list, ids, held } = await openList()
  const { reply, release } = heldReply()
  held['update-status'] = reply
  const audit = updateStatus(2, 20)
  await list.loadMore()
  expect(ids()).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12])
  release(undefined)
  await audit
  expect(ids()).toEqual([1, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12])
})

it('believes the later of two calls, and no page that was asked for before a change', async () => {
  const { list, held } = await openList(null)
  const { reply, release } = heldReply()
  held.get = held.page = reply
  const read = orders.get(1)
  const reload = list.reload()
  await flushPromises()
  delete held.page
  await updateStatus(1, 20)
  release(undefined)
  await Promise.all([read, reload])
  await flushPromises()
  expect(list.rows[0]).toMatchObject({ status: 20 })
})

it('believes a change whose answer was overtaken by a read from before it', async () => {
  const { list, bills, held } = await openList(null)
  const { reply, release } = heldReply()
  held['update-status'] = reply
  const audit = updateStatus(1, 20)
  await flushPromises()
  bills[0] = { id: 1, status: 10 }
  await orders.get(1)
  release(undefined)
  await audit
  expect(list.rows[0]).toMatchObject({ status: 20 })
})

it.each([
  [false, 2],
  [true, 0],
])('takes no review for a step of handling, where rows show that: %s', async (delProgress, status) => {
  setPermissionSource(() => ({ roles: ['admin'], permissions: [], menuIds: [] }))
  fakeServer(() => ({ code: 0, data: { id: 5, status: 2 } }))
  const { exposed } = await openTestPage('/pages/form/record/index', () =>
    useRecordList({
      api: () => Promise.resolve({ rows: [{ byId: 5, formType: 6, status: 0 }] }),
      mode: 'list',
      query: () => ({ delProgress }),
    }),
  )
  await exposed.list.reload()
  await accidentApi.get(5)
  expect(exposed.list.rows[0]?.status).toBe(status)
})

it('reads the list again for a new record, unless its next show will', async () => {
  const { ids, page, reads } = await openList()
  page.setVisible(false)
  await orders.create({})
  expect(reads()).toBe(1)
  page.setVisible(true)
  await orders.create({})
  await flushPromises()
  expect(ids()[0]).toBe(99)
})
