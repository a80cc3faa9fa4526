import type { ErpTradeSummary } from '@/domain/erp/records'
import { http } from '@/utils/request'
import { dataOf } from './billApi'

const summaryCall = (url: string) => async (): Promise<ErpTradeSummary> =>
  (await dataOf(http.record<ErpTradeSummary>(url))) ?? {}

export const getSaleSummary = summaryCall('/erp/sale-statistics/summary')
export const getPurchaseSummary = summaryCall('/erp/purchase-statistics/summary')
