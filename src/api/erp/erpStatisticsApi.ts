import type { ErpTradeSummary } from '@/domain/erp/records'
import { requestRecord } from '@/utils/request'
import { dataOf } from './billApi'

const summaryCall = (url: string) => async (): Promise<ErpTradeSummary> =>
  (await dataOf(requestRecord<ErpTradeSummary>({ url }))) ?? {}

export const getSaleSummary = summaryCall('/erp/sale-statistics/summary')
export const getPurchaseSummary = summaryCall('/erp/purchase-statistics/summary')
