import type { InspectionForm } from '@/domain/incident/inspection'
import { createFormApi } from './createFormApi'

export const inspectionApi = createFormApi<InspectionForm>('/form/inspection')

/** @public */
export const {
  add: addInspection,
  update: updateInspection,
  get: getInspection,
  remove: delInspection,
  reviewer: reviewerInspection,
  list: listInspection,
} = inspectionApi
