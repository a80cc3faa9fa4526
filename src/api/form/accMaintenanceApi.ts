import type { AccMaintenanceForm } from '@/domain/incident/accMaintenance'
import { createFormApi } from './createFormApi'

export const accMaintenanceApi = createFormApi<AccMaintenanceForm>('/form/acc-maintenance')

/** @public */
export const {
  add: addAccMain,
  update: updateAccMain,
  get: getAccMain,
  getBy: getAccMainBy,
  reviewer: reviewerAccMain,
  list: listAccMain,
} = accMaintenanceApi
