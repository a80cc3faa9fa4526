import { createBillApi } from './billApi'

export const maintenanceOutApi = createBillApi('/erp/maintenance-out')
/** @public */
export const {
  list: listMaintenanceOut,
  get: getMaintenanceOut,
  create: createMaintenanceOut,
  update: updateMaintenanceOut,
  updateStatus: updateMaintenanceOutStatus,
} = maintenanceOutApi
