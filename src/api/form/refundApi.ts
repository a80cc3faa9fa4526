import type { RefundForm } from '@/domain/claim/refund'
import { createFormApi } from './createFormApi'

export const refundApi = createFormApi<RefundForm>('/form/refund')

export const {
  add: addRefund,
  update: updateRefund,
  get: getRefund,
  list: listRefund,
  reviewer: reviewerRefund,
} = refundApi
