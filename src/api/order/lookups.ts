import { normalizeUserOptionResponse } from '@/domain/user/userOption'
import type { Id } from '@/domain/values'
import { http } from '@/utils/request'

export { carTreeSelect as getCarNumberTree } from '@/api/carDictApi'

export const getUserTree = () => http.page('/system/user/tree').then(normalizeUserOptionResponse)

/** A bare order number. */
type OrderTreeRow = string

/** The order numbers of one car. */
export const orderByCarTree = (carId?: Id | null) =>
  http.page<OrderTreeRow>('/admin/car/order/tree', { params: { carId } })

export const orderNumberTree = () => http.page<OrderTreeRow>('/admin/order/tree')
