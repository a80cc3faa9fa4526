import { flushPromises } from '@vue/test-utils'
import { describe, expect, it, vi } from 'vitest'
import { effectScope, isReactive } from 'vue'
import { usePagedList } from './usePagedList'

interface Reply {
  rows: number[]
  total: number
}

/** A server that answers each call only when the test says so. */
function slowServer() {
  const calls: { pageNum: number; answer: (reply: Reply) => void; fail: (error: Error) => void }[] = []
  const fetch = ({ pageNum }: { pageNum: number }) =>
    new Promise<Reply>((answer, fail) => calls.push({ pageNum, answer, fail }))
  async function settle(index: number, reply?: Reply) {
    if (reply) calls[index]?.answer(reply)
    else calls[index]?.fail(new Error('offline'))
    await flushPromises()
  }
  return { fetch, settle, pages: () => calls.map((call) => call.pageNum) }
}

const serve = <Row>(all: Row[], total = all.length) =>
  vi.fn(async ({ pageNum, pageSize }: { pageNum: number; pageSize: number }) => ({
    rows: all.slice((pageNum - 1) * pageSize, pageNum * pageSize),
    total,
  }))

describe('usePagedList', () => {
  it('skips no row when listed ones have left the server', async () => {
    const all = [1, 2, 3, 4, 5, 6, 7]
    const fetch = (page: { pageNum: number; pageSize: number }) => serve(all)(page)
    const list = usePagedList({ fetch, pageSize: 2, keyOf: (row) => row })
    await flushPromises()
    await list.loadMore()
    all.splice(0, 3)
    for (let gone = 0; gone < 3; gone++) list.removeAt(0)
    while (list.hasMore) await list.loadMore()
    expect(list.rows).toEqual([4, 5, 6, 7])
  })

  it('goes back for a row that moved up while the last page was on its way', async () => {
    const server = slowServer()
    const list = usePagedList({ fetch: server.fetch, pageSize: 2, keyOf: (row) => row })
    await flushPromises()
    await server.settle(0, { rows: [1, 2], total: 4 })
    void list.loadMore()
    list.removeAt(0)
    await server.settle(1, { rows: [4], total: 3 })
    void list.loadMore()
    await server.settle(2, { rows: [2, 3], total: 3 })
    expect(list.rows).toEqual([2, 4, 3])
  })

  it('runs one load at a time and asks for a failed page again', async () => {
    const server = slowServer()
    const list = usePagedList({ fetch: server.fetch, pageSize: 2 })
    await flushPromises()
    void list.loadMore()
    await server.settle(0, { rows: [1, 2], total: 3 })

    void list.loadMore()
    void list.loadMore()
    await server.settle(1)
    expect(list).toMatchObject({ rows: [1, 2], failed: true, loading: false })

    void list.loadMore()
    await server.settle(2, { rows: [3], total: 3 })
    await list.loadMore()
    expect(list).toMatchObject({ rows: [1, 2, 3], failed: false, hasMore: false })
    expect(server.pages()).toEqual([1, 2, 2])
  })

  it('drops replies and failures that a reload or the closing of the page superseded', async () => {
    const server = slowServer()
    const onPage = vi.fn()
    const scope = effectScope()
    const list = scope.run(() => usePagedList({ fetch: server.fetch, immediate: false, onPage }))
    for (let count = 0; count < 3; count++) void list?.reload()
    await server.settle(0)
    expect(list).toMatchObject({ loading: true, failed: false })
    await server.settle(2, { rows: [3], total: 1 })
    await server.settle(1, { rows: [2], total: 9 })

    void list?.reload()
    scope.stop()
    await server.settle(3, { rows: [4], total: 1 })
    expect(list).toMatchObject({ rows: [3], total: 1 })
    expect(onPage).toHaveBeenCalledOnce()
  })

  it('keeps the old rows over a failed reload and never appends to them', async () => {
    const server = slowServer()
    const list = usePagedList({ fetch: server.fetch })
    void list.reload()
    await server.settle(0, { rows: [1], total: 5 })
    void list.reload()
    await server.settle(1)
    expect(list.rows).toEqual([1])

    void list.loadMore()
    await server.settle(2, { rows: [7], total: 5 })
    expect(list.rows).toEqual([7])
    expect(server.pages()).toEqual([1, 1, 1])

    void list.reload({ clear: true })
    expect(list.rows).toEqual([])
  })

  it('judges the end on unfiltered rows and reads past pages the filter empties', async () => {
    const fetch = serve([1, 2, 3, 4, 5, 6, 7])
    const list = usePagedList({ fetch, pageSize: 2, filter: (row) => row > 5 })
    await flushPromises()
    expect(list).toMatchObject({ rows: [6], hasMore: true })
    await list.loadMore()
    expect(list).toMatchObject({ rows: [6, 7], hasMore: false })
    expect(fetch).toHaveBeenCalledTimes(4)
  })

  it('stops at an empty page whatever the total says', async () => {
    const list = usePagedList({ fetch: serve([], 50) })
    await flushPromises()
    expect(list).toMatchObject({ pageNum: 1, hasMore: false })
  })

  it('removes and replaces at an index, and ignores one that names no row', async () => {
    const list = usePagedList({ fetch: serve([{ id: 1 }, { id: 2 }, { id: 3 }]) })
    await flushPromises()
    for (const index of [-1, 9, 0]) list.removeAt(index)
    for (const index of [-1, 9, 1]) list.replaceAt(index, { id: 30 })
    expect(list).toMatchObject({ rows: [{ id: 2 }, { id: 30 }], total: 2 })
    expect(isReactive(list.rows[0])).toBe(false)
  })

  it('reloads the last page in place, also after a failure, and lists no row twice', async () => {
    const server = slowServer()
    const list = usePagedList({ fetch: server.fetch, pageSize: 2, keyOf: (row) => row })
    await flushPromises()
    await server.settle(0, { rows: [1, 2], total: 6 })
    void list.loadMore()
    await server.settle(1, { rows: [3, 4], total: 6 })

    list.removeAt(0)
    void list.reloadLastPage()
    await server.settle(2)
    expect(list.rows).toEqual([2, 3, 4])
    void list.reloadLastPage()
    await server.settle(3, { rows: [4, 5], total: 5 })
    void list.loadMore()
    await server.settle(4, { rows: [5, 6], total: 6 })

    expect(list.rows).toEqual([2, 3, 4, 5, 6])
    expect(server.pages()).toEqual([1, 2, 2, 2, 3])
  })
})
