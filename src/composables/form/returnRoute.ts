import { ORDER_LIST_PAGE } from '@/domain/permission/pages'
import type { RouteUrl } from '@/pageTable'
import { cache } from '@/utils/cache'

export interface ReturnRoute {
  type: 'switchTab' | 'redirectTo'
  url: RouteUrl
}

export const BACK_TO_ORDERS: ReturnRoute = { type: 'switchTab', url: ORDER_LIST_PAGE }

/** Part of a fixed interface: no screen reads it, and the success page always leads to the order list. */
export const rememberReturnRoute = (route: ReturnRoute) => cache.set('route_data', route)
