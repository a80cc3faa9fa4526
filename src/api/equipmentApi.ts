import type { EquipmentItem } from '@/domain/handover/types'
import type { PreselectLine } from '@/domain/order/equipment'
import type { Id } from '@/domain/values'
import { apiPath, http, type CallOptions } from '@/utils/request'

export interface Preselection {
  preselect?: PreselectLine[] | null
  packageOut?: string | null
  customerPackageOut?: string | null
}

export const treeCarEquipment = (params?: object, options?: CallOptions) =>
  http.page<EquipmentItem>('/admin/car/equipment/tree', { params, ...options })

export const listCarEquipment = (params?: object) =>
  http.page<EquipmentItem>('/admin/car/equipment/list', { params })

export const getOrderPreselectEquipments = (orderNo?: Id | null, options?: CallOptions) =>
  http.get<Preselection | PreselectLine[] | null>(apiPath`/app/equipment/preselect/${orderNo}`, options)
