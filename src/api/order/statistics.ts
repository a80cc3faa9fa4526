import type { MoneyStatisticsRow } from '@/domain/form/moneyStatistics'
import type { Id } from '@/domain/values'
import { requestPage } from '@/utils/request'

export interface MoneyStatisticsQuery {
  getStartTime?: string | null
  getEndTime?: string | null
  userIds?: Id[]
  storeIds?: Id[]
}

export const listFormStatistics = (params: MoneyStatisticsQuery) =>
  requestPage<MoneyStatisticsRow>({ url: '/admin/order/history/moneyStatisticsOrder', params })

export const historyOrderMoney = (params: MoneyStatisticsQuery) =>
  requestPage<MoneyStatisticsRow>({ url: '/app/order/history/moneyStatisticsOrder', params })
