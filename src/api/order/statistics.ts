import type { Id } from '@/domain/values'
import { requestPage } from '@/utils/request'

export interface MoneyStatisticsQuery {
  getStartTime?: string | null
  getEndTime?: string | null
  userIds?: Id[]
  storeIds?: Id[]
}

type Amount =
  | 'totalMoney'
  | 'discountMoney'
  | 'cashMoney'
  | 'qrMoney'
  | 'ipadMoney'
  | 'wechatMoney'
  | 'alipayMoney'
  | 'debtMoney'
  | 'accidentMoney'
  | 'fineMoney'
  | 'koreaMoney'
  | 'expenseMoney'
  | 'commissionMoney'
  | 'reimbursementMoney'

/** In yen. */
export type MoneyStatisticsRow = Partial<Record<Amount, number | null>>

export const listFormStatistics = (params: MoneyStatisticsQuery) =>
  requestPage<MoneyStatisticsRow>({ url: '/admin/order/history/moneyStatisticsOrder', params })

export const historyOrderMoney = (params: MoneyStatisticsQuery) =>
  requestPage<MoneyStatisticsRow>({ url: '/app/order/history/moneyStatisticsOrder', params })
