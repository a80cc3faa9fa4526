import type { ParkingForm } from '@/domain/incident/parking'
import { createFormApi } from './createFormApi'

export const parkingApi = createFormApi<ParkingForm>('/form/parking')

export const {
  add: addParking,
  update: updateParking,
  get: getParking,
  reviewer: reviewerParking,
  list: listParking,
} = parkingApi
