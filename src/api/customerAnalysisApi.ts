import type { AnalysisReply } from '@/domain/customer/analysis'
import { http, orIfRefused } from '@/utils/request'

export const getSupportAuthAnalysis = async (params: { startDate: string; endDate: string }) =>
  (await orIfRefused(http.get<AnalysisReply | null>('/support/analysis/auth', { params }), null))?.data ?? {}

export const getSupportCustomerPage = (params?: object) => http.get('/support/customer/page', { params })
