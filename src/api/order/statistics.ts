import type { MoneyStatisticsRow } from '@/domain/form/moneyStatistics'
import type { Id } from '@/domain/values'
import { http } from '@/utils/request'

export interface MoneyStatisticsQuery {
  getStartTime?: string | null
  getEndTime?: string | null
  userIds?: Id[]
  storeIds?: Id[]
}

export const listFormStatistics = (params: MoneyStatisticsQuery) =>
  http.page<MoneyStatisticsRow>('/admin/order/history/moneyStatisticsOrder', { params })

export const historyOrderMoney = (params: MoneyStatisticsQuery) =>
  http.page<MoneyStatisticsRow>('/app/order/history/moneyStatisticsOrder', { params })
