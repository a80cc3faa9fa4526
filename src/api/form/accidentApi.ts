import type { AccidentForm } from '@/domain/incident/accident'
import { createFormApi } from './createFormApi'

export const accidentApi = createFormApi<AccidentForm>('/form/accident')

export const getAccidentBy = accidentApi.getBy
