import type { CommissionForm } from '@/domain/claim/commission'
import { createFormApi } from './createFormApi'

export const commissionApi = createFormApi<CommissionForm>('/form/commission')

export const {
  add: addCommission,
  update: updateCommission,
  get: getCommission,
  list: listCommission,
  reviewer: reviewerCommission,
  getBy: getCommissionBy,
  listTree: listTreeCommission,
} = commissionApi
