import type { OrderStatistics } from './normalize'
import { isPickUp, type RentalOrder } from './record'

/** The tabs of the order list. The first three are also the `orderQuType` they ask for. */
export const OrderTab = { all: 0, pickUp: 1, return: 2, pool: 3 } as const

/** The badges of the first three tabs. */
export const tabCounts = (statistics: OrderStatistics, total: number) => [
  statistics.allNum || total,
  statistics.waitGetCarNum,
  statistics.waitGetReturnNum,
]

/** The pick-up and return tabs appoint their own kind of driver, whatever the task. */
export const appointsPickUpDriver = (tab: number, task: RentalOrder) =>
  tab === OrderTab.all ? isPickUp(task) : tab === OrderTab.pickUp
