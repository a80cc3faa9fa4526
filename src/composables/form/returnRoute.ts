import { cache } from '@/utils/cache'

export interface ReturnRoute {
  type: 'switchTab' | 'redirectTo'
  url: string
}

export const rememberReturnRoute = (route: ReturnRoute) => cache.set('route_data', route)
