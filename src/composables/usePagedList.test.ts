import { flushPromises } from '@vue/test-utils'
import { describe, expect, it, vi } from 'vitest'
import { effectScope, isReactive } from 'vue'
import { randomFrom } from '@/testing/random'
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

/** Scrolls through a list on which others are at work: between two pages rows come and go, also as many as went. */
async function scrollAmidChanges(seed: number) {
  const random = randomFrom(seed)
  const below = (count: number) => Math.floor(random() * count)
  const all = Array.from({ length: 20 + below(40) }, (_, index) => index)
  const atStart = [...all]
  let nextRow = 1000
  const fetch = (page: { pageNum: number; pageSize: number }) => serve(all)(page)
  const list = usePagedList({ fetch, pageSize: 5, filter: (row) => row % 4 > 0 })
  await flushPromises()
  for (let step = 0; list.hasMore; step++) {
    const held = below(2) ? list.rows[below(list.rows.length)] : undefined
    if (held !== undefined && all.includes(held)) {
      all.splice(all.indexOf(held), 1)
      list.removeAt(list.rows.indexOf(held))
    }
    for (let gone = below(8); gone > 0; gone--) all.splice(below(all.length), 1)
    if (step < 40) for (let come = below(8); come > 0; come--) all.splice(below(all.length + 1), 0, nextRow++)
    const before = list.rows
    await list.loadMore()
    expect(list.rows.slice(0, before.length)).toEqual(before)
  }
  const stayed = atStart.filter((row) => all.includes(row) && row % 4 > 0)
  expect(list.rows.filter((row) => stayed.includes(row))).toEqual(stayed)
  expect(new Set(list.rows).size).toBe(list.rows.length)
}

describe('usePagedList', () => {
  it('loses, doubles and moves no row while others add to the list and take from it', async () => {
    for (let seed = 1; seed <= 300; seed++) await scrollAmidChanges(seed)
  })

  it('reads the earlier pages again when rows have left them', async () => {
    const all = [1, 2, 3, 4, 5, 6, 7, 8]
    const list = usePagedList({ fetch: (page) => serve(all)(page), pageSize: 2 })
    await flushPromises()
    await list.loadMore()
    all.splice(0, 3)
    await list.loadMore()
    expect(list).toMatchObject({ rows: [1, 2, 3, 4, 5, 6, 7, 8], hasMore: false })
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
    await server.settle(3, { rows: [1, 2], total: 3 })
    await server.settle(4, { rows: [3], total: 3 })
    await list.loadMore()
    expect(list).toMatchObject({ rows: [1, 2, 3], failed: false, hasMore: false })
    expect(server.pages()).toEqual([1, 1, 2, 1, 2])
  })

  it('drops replies and failures that a reload or the closing of the page superseded', async () => {
    const server = slowServer()
    const onPages = vi.fn()
    const scope = effectScope()
    const list = scope.run(() => usePagedList({ fetch: server.fetch, immediate: false, onPages }))
    for (let count = 0; count < 3; count++) void list?.reload()
    await server.settle(0)
    expect(list).toMatchObject({ loading: true, failed: false })
    await server.settle(2, { rows: [3], total: 1 })
    await server.settle(1, { rows: [2], total: 9 })

    void list?.reload()
    scope.stop()
    await server.settle(3, { rows: [4], total: 1 })
    expect(list).toMatchObject({ rows: [3], total: 1 })
    expect(onPages).toHaveBeenCalledOnce()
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
  })

  it('stops at an empty page whatever the total says', async () => {
    const list = usePagedList({ fetch: serve([], 50) })
    await flushPromises()
    expect(list).toMatchObject({ pageNum: 1, hasMore: false })
  })

  it('stops at a last page that is given again', async () => {
    const fetch = vi.fn<() => Promise<Reply>>().mockRejectedValue(new Error('asked once more'))
    for (let call = 0; call < 3; call++) fetch.mockResolvedValueOnce({ rows: [1, 2], total: Infinity })
    const list = usePagedList({ fetch, pageSize: 2 })
    await flushPromises()
    await list.loadMore()
    expect(list).toMatchObject({ rows: [1, 2], hasMore: false, failed: false })
  })

  it('removes and replaces at an index, and ignores one that names no row', async () => {
    const list = usePagedList({ fetch: serve([{ id: 1 }, { id: 2 }, { id: 3 }]) })
    await flushPromises()
    for (const index of [-1, 9, 0]) list.removeAt(index)
    for (const index of [-1, 9, 1]) list.replaceAt(index, { id: 30 })
    expect(list).toMatchObject({ rows: [{ id: 2 }, { id: 30 }], total: 2 })
    expect(isReactive(list.rows[0])).toBe(false)
  })

  it('lists what has come back among the pages it has read, once its last row has left', async () => {
    const all = [1, 2, 3]
    const list = usePagedList({ fetch: (page) => serve(all)(page), pageSize: 2 })
    await flushPromises()
    all.shift()
    list.removeAt(0)
    all.unshift(1)
    await list.loadMore()
    for (const row of [2, 3]) {
      all.splice(all.indexOf(row), 1)
      list.removeAt(list.rows.indexOf(row))
    }
    await flushPromises()
    expect(list).toMatchObject({ rows: [1], total: 1 })
  })

  it('refreshes as many pages as were read, also after a failure, and shows nothing until all are there', async () => {
    const all = [1, 2, 3, 4, 5]
    let isOnline = true
    const list = usePagedList({
      fetch: (page) => (isOnline ? serve(all)(page) : Promise.reject(new Error('offline'))),
      pageSize: 2,
    })
    await flushPromises()
    await list.loadMore()
    all.splice(1, 1)
    isOnline = false
    await list.refresh()
    expect(list).toMatchObject({ rows: [1, 2, 3, 4], failed: true })
    isOnline = true
    await list.loadMore()
    expect(list).toMatchObject({ rows: [1, 3, 4, 5], failed: false, hasMore: false })
  })

  it('lists a row once when a newer record has pushed it onto the next page', async () => {
    const server = Array.from({ length: 12 }, (_, index) => ({ id: 12 - index }))
    const list = usePagedList({ fetch: (page) => serve(server)(page) })
    await list.reload()
    server.unshift({ id: 13 })
    await list.loadMore()

    expect(list.rows).toEqual(server.slice(1))
  })

  it('keeps to the applied search when it goes back for rows that moved up', async () => {
    const search = { status: 1 }
    const asked: number[] = []
    const list = usePagedList({
      search,
      async fetch({ status }) {
        asked.push(status)
        return { rows: [{ id: asked.length }], total: 9 }
      },
    })
    await list.reload()
    search.status = 2
    list.removeAt(0)
    await list.loadMore()
    await list.refresh()
    expect(new Set(asked)).toEqual(new Set([1]))
  })
})
