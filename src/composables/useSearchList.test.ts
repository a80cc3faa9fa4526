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
