import type { CommissionForm } from '@/domain/claim/commission'
import { createFormApi } from './createFormApi'

export const commissionApi = createFormApi<CommissionForm>('/form/commission')

export const getCommissionBy = commissionApi.getBy
