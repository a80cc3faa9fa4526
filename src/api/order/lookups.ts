import { normalizeUserOptionResponse } from '@/domain/user/userOption'
import type { Id } from '@/domain/values'
import { requestPage } from '@/utils/request'

export { carTreeSelect as getCarNumberTree } from '@/api/carDictApi'

export const getUserTree = () => requestPage({ url: '/system/user/tree' }).then(normalizeUserOptionResponse)

/** A bare order number. */
type OrderTreeRow = string

/** The order numbers of one car. */
export const orderByCarTree = (carId?: Id | null) =>
  requestPage<OrderTreeRow>({ url: '/admin/car/order/tree', params: { carId } })

export const orderNumberTree = () => requestPage<OrderTreeRow>({ url: '/admin/order/tree' })
