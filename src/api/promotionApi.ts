import type { Id } from '@/domain/values'
import { requestRecord } from '@/utils/request'

export interface Promotion {
  promotionUrl?: string
  promoterUserId?: Id
  bindCount?: number
}

export const getCurrentPromotion = async () =>
  (await requestRecord<Promotion>({ url: '/app/promotion/current' })).data
