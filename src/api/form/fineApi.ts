import type { FineForm } from '@/domain/incident/fine'
import { createFormApi } from './createFormApi'

export const fineApi = createFormApi<FineForm>('/form/fine')

/** @public */
export const {
  add: addFine,
  update: updateFine,
  get: getFine,
  getBy: getFineBy,
  reviewer: reviewerFine,
  list: listFine,
} = fineApi
