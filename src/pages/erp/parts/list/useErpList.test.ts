import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { purchaseOrderApi } from '@/api/erp/purchaseApi'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import { openTestPage } from '@/testing/testPage'
import { useErpList } from './useErpList'

it('keeps all rows in place on coming back, until as many have been read again', async () => {
  let status = 10
  let late: Promise<unknown> = Promise.resolve()
  fakeServer(async ({ line }) => {
    const first = (Number(/pageNo=(\d+)/.exec(line)?.[1]) - 1) * 10
    if (first === 10) await late
    const ids = Array.from({ length: 25 }, (_, index) => 100 - index).slice(first, first + 10)
    return { code: 0, data: { list: ids.map((id) => ({ id, status })), total: 25 } }
  })
  const { exposed, page } = await openTestPage('/pages/erp/purchase/list', () =>
    useErpList({ permission: 'erp:purchase-order:query', deniedText: '', fetch: purchaseOrderApi.list }),
  )
  const { list } = exposed
  await list.loadMore()
  await list.loadMore()
  const statuses = () => list.rows.map((row) => row.status)
  expect(statuses()).toEqual(Array(25).fill(10))

  page.setVisible(false)
  status = 20
  const { reply, release } = heldReply()
  late = reply
  page.setVisible(true)
  await flushPromises()
  expect(statuses()).toEqual(Array(25).fill(10))
  release({})
  await flushPromises()
  expect(statuses()).toEqual(Array(25).fill(20))
})
