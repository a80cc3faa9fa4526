import type { AvailabilityQuery, CarAvailabilityRow } from '@/domain/car/availability'
import type { CarTreeNode } from '@/domain/car/record'
import { requestPage } from '@/utils/request'

export const freeStatistics = (params: AvailabilityQuery) =>
  requestPage<CarAvailabilityRow>({ url: '/admin/car/freeCar', params })

export const getCarNumberTree = () => requestPage<CarTreeNode>({ url: '/admin/car/tree' })
