import { expect, it } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { getErpTodoSummary } from './erpTodoSummary'

it.each([
  ['all arrive', {}, 8],
  ['one is refused', { 'stock-out': 403 }, 6],
  ['one fails', { 'stock-out': 500 }, undefined],
  [
    'all are refused',
    { 'stock-in': 403, 'stock-out': 403, 'stock-move': 403, 'stock-check': 403 },
    undefined,
  ],
])('adds up the unaudited stock bills when %s', async (_, faults: Record<string, number>, stock) => {
  fakeServer(({ line }) => {
    const code = Object.entries(faults).find(([name]) => line.includes(name))?.[1] ?? 0
    return { code, data: code ? null : { list: [{}], total: 2 } }
  })
  expect((await getErpTodoSummary()).stock).toBe(stock)
})
