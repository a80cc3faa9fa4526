import type { FineForm } from '@/domain/incident/fine'
import { createFormApi } from './createFormApi'

export const fineApi = createFormApi<FineForm>('/form/fine')

export const getFineBy = fineApi.getBy
