import type { ReimbursementForm } from '@/domain/claim/reimbursement'
import { createFormApi } from './createFormApi'

export const reimbursementApi = createFormApi<ReimbursementForm>('/form/reimbursement')

export const {
  add: addReimbursement,
  update: updateReimbursement,
  get: getReimbursement,
  list: listReimbursement,
  reviewer: reviewerReimbursement,
  getBy: getReimbursementBy,
  listTree: listTreeReimbursement,
  remove: delReimbursement,
} = reimbursementApi
