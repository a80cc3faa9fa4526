import type { Id } from '@/domain/values'

export interface HistoryFilter {
  orderId: string
  carId: Id | null
  getStartTime: string
  getEndTime: string
}

export const blankHistoryFilter = (): HistoryFilter => ({
  orderId: '',
  carId: null,
  getStartTime: '',
  getEndTime: '',
})
