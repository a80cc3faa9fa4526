import type { EtcCardRow } from '@/domain/handover/types'
import type { Id } from '@/domain/values'
import { requestPage } from '@/utils/request'

export const etcListTree = (params?: { garageId?: Id | null }) =>
  requestPage<EtcCardRow>({ url: '/etc/manager/tree', params })
