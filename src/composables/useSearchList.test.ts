import { expect, it } from 'vitest'
import { useSearchList } from './useSearchList'

it('lists a row once when a newer record has pushed it onto the next page', async () => {
  const server = Array.from({ length: 12 }, (_, index) => ({ id: 12 - index }))
  const list = useSearchList({}, async ({ pageNum, pageSize }) => ({
    rows: server.slice((pageNum - 1) * pageSize, pageNum * pageSize),
    total: server.length,
  }))
  await list.reload()
  server.unshift({ id: 13 })
  await list.loadMore()

  expect(list.rows).toEqual(server.slice(1))
})

it('keeps to the applied search when it goes back for rows that moved up', async () => {
  const search = { status: 1 }
  const asked: number[] = []
  const list = useSearchList(search, async ({ status }) => {
    asked.push(status)
    return { rows: [{ id: asked.length }], total: 9 }
  })
  await list.reload()
  search.status = 2
  list.removeAt(0)
  await list.loadMore()
  await list.refresh()
  expect(new Set(asked)).toEqual(new Set([1]))
})
