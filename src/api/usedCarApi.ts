import type { UsedCarParameters } from '@/domain/usedCar/sheet'
import type { MaybeId } from '@/domain/values'
import { apiPath, http } from '@/utils/request'

// The server has retired these paths: the request function answers them itself, and nothing is stored.

export const addUsedCar = (record: UsedCarParameters) => http.post('/car/parameters', record)

/** @public */
export const updateUsedCar = (record: UsedCarParameters) => http.put('/car/parameters', record)

/** @public */
export const delUsedCar = (id: MaybeId) => http.delete(apiPath`/car/parameters/${id}`)

/** @public */
export const usedCarList = (params?: object) =>
  http.page<UsedCarParameters>('/car/parameters/list', { params })
