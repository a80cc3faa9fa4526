import type { OrderStatistics } from './normalize'

/** The tabs of the order list. The first three are also the `orderQuType` they ask for. */
export const OrderTab = { all: 0, pickUp: 1, return: 2, pool: 3 } as const

/** The badges of the first three tabs. */
export const tabCounts = (statistics: OrderStatistics, total: number) => [
  statistics.allNum || total,
  statistics.waitGetCarNum,
  statistics.waitGetReturnNum,
]
