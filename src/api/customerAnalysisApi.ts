import type { AnalysisReply } from '@/domain/customer/analysis'
import { request } from '@/utils/request'

export const getSupportAuthAnalysis = async (params: { startDate: string; endDate: string }) =>
  (await request<AnalysisReply | null>({ url: '/support/analysis/auth', params })).data ?? {}

export const getSupportCustomerPage = (params?: object) => request({ url: '/support/customer/page', params })
