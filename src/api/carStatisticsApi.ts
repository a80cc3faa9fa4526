import type { AvailabilityQuery, CarAvailabilityRow } from '@/domain/car/availability'
import type { CarTreeNode } from '@/domain/car/record'
import { http } from '@/utils/request'

export const freeStatistics = (params: AvailabilityQuery) =>
  http.page<CarAvailabilityRow>('/admin/car/freeCar', { params })

export const getCarNumberTree = () => http.page<CarTreeNode>('/admin/car/tree')
