import { isBlank, type Id } from '@/domain/values'

export interface RentalOrderQuery {
  /** 0 all tasks, 1 pick-ups, 2 returns. */
  orderQuType?: number | null
  pageNum?: number
  pageNo?: number
  pageSize?: number
  getStartTime?: string | null
  getEndTime?: string | null
  orderId?: string | null
  userId?: Id | null
  carId?: Id | null
  carNumber?: string | null
  getStoreIds?: Id[]
  returnStoreIds?: Id[]
}

const allTime = (now: Date) => ({
  getStartTime: '2020-01-01',
  getEndTime: `${Math.max(2030, now.getFullYear() + 2)}-12-31`,
})

/** The task list needs a task type and a date range, so a query without them asks for everything. */
export function withListDefaults(query: RentalOrderQuery, now: Date): RentalOrderQuery {
  return {
    ...query,
    pageNo: query.pageNo ?? query.pageNum,
    orderQuType: isBlank(query.orderQuType) ? 0 : query.orderQuType,
    ...(!query.getStartTime && !query.getEndTime && allTime(now)),
  }
}
