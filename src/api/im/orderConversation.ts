import type { OrderConversationEntry } from '@/domain/order/conversation'
import { featureFlags } from '@/config'
import { apiPath, requestRecord, type ApiResponse, type RequestOptions } from '@/utils/request'

/** While messaging is switched off, no order has a conversation and nothing is sent. */
async function ask(options: RequestOptions): Promise<ApiResponse<OrderConversationEntry | null>> {
  return featureFlags.isFeatureEnabled('im') ? requestRecord(options) : { code: 200, data: null }
}

export const getOrderConversationEntry = (orderId: string) =>
  ask({ url: apiPath`/im/conversations/order/${orderId}/entry` })

export const getAssignedDriverJoinStatus = (orderId: string) =>
  ask({ url: apiPath`/im/conversations/order/${orderId}/driver-join-status` })

export const joinAssignedDriverOrderConversation = (orderId: string) =>
  ask({ url: apiPath`/im/conversations/order/${orderId}/join-assigned-driver`, method: 'post' })
