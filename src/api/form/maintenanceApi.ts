import type { MaintenanceForm } from '@/domain/incident/maintenance'
import { createFormApi } from './createFormApi'

export const maintenanceApi = createFormApi<MaintenanceForm>('/form/maintenance')

/** @public */
export const {
  add: addMaintenance,
  update: updateMaintenance,
  get: getMaintenance,
  remove: delMaintenance,
  reviewer: reviewerMaintenance,
  list: listMaintenance,
} = maintenanceApi
