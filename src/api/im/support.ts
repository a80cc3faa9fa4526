import type { Id } from '@/domain/values'
import { apiPath, http, type CallOptions } from '@/utils/request'
import { unlessOff } from './unlessOff'

export const getSupportQueue = (limit = 20, options?: CallOptions) =>
  unlessOff({ data: [], rows: [], total: 0 }, () =>
    http.page('/im/support/queue', { params: { limit }, ...options }),
  )

export const claimSupportConversation = (cid: Id) => http.post(apiPath`/im/support/${cid}/claim`)

export const transferSupportConversation = (cid: Id, targetStaffUserId: Id) =>
  http.post(apiPath`/im/support/${cid}/transfer`, undefined, { params: { targetStaffUserId } })
