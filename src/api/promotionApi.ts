import type { Id } from '@/domain/values'
import { http } from '@/utils/request'

export interface Promotion {
  promotionUrl?: string
  promoterUserId?: Id
  bindCount?: number
}

export const getCurrentPromotion = async () => (await http.record<Promotion>('/app/promotion/current')).data
