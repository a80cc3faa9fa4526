import type { Id } from '@/domain/values'

/** The names (`username`, `sourceName`) go to the server along with their ids. */
export interface OrderSearch {
  /** Empty for all. */
  statuses: number[]
  orderId: string | null
  carNumber: string | null
  source: number | null
  sourceName: string | null

  getStoreIds: Id[]
  getStartTime: string | null
  getEndTime: string | null
  userId: Id | null
  username: string | null

  returnStoreIds: Id[]
  returnStartTime: string | null
  returnEndTime: string | null
  returnUserId: Id | null
  returnUsername: string | null
}

export const blankOrderSearch = (): OrderSearch => ({
  statuses: [],
  orderId: null,
  carNumber: null,
  source: null,
  sourceName: null,
  getStoreIds: [],
  getStartTime: null,
  getEndTime: null,
  userId: null,
  username: null,
  returnStoreIds: [],
  returnStartTime: null,
  returnEndTime: null,
  returnUserId: null,
  returnUsername: null,
})
