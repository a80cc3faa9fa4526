import type { ReimbursementForm } from '@/domain/claim/reimbursement'
import { createFormApi } from './createFormApi'

export const reimbursementApi = createFormApi<ReimbursementForm>('/form/reimbursement')

export const getReimbursementBy = reimbursementApi.getBy
