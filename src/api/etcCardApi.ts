import type { EtcCardRow } from '@/domain/handover/types'
import type { Id } from '@/domain/values'
import { http } from '@/utils/request'

export const etcListTree = (params?: { garageId?: Id | null }) =>
  http.page<EtcCardRow>('/etc/manager/tree', { params })
