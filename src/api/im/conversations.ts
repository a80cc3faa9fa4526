import type { ImConversationRow } from '@/domain/im/conversation'
import type { Id } from '@/domain/values'
import { apiPath, http, type CallOptions } from '@/utils/request'
import { unlessOff } from './unlessOff'

export const getConversationList = (
  params: { pageNum: number; pageSize: number; keyword?: string },
  options?: CallOptions,
) =>
  unlessOff({ data: { rows: [], list: [], total: 0 }, rows: [], total: 0 }, () =>
    http.page<ImConversationRow>('/im/conversations', { params, ...options }),
  )

export const getConversation = (cid: Id, options?: CallOptions) =>
  http.record<ImConversationRow>(apiPath`/im/conversations/${cid}`, {
    bareKeys: ['conversationId'],
    ...options,
  })

export const getPrivateConversationByUser = (userId: Id) =>
  http.record<ImConversationRow>(apiPath`/im/conversations/private/${userId}`)

export const createPrivateConversation = (targetUserId: Id) =>
  http.record<ImConversationRow>('/im/conversations/private', { method: 'post', data: { targetUserId } })

/**
 * Marks the whole conversation read. A failure shows no toast: an open chat marks at every sign of reading, and
 * the toast would hide the one that says a message will go out by itself.
 */
export const batchMarkAsRead = (cid: Id) =>
  http.post(apiPath`/im/conversations/${cid}/read`, undefined, { silentErrorToast: true })

export const markConversationUnread = (cid: Id) => http.post(apiPath`/im/conversations/${cid}/unread`)

export const hideConversation = (cid: Id) => http.delete(apiPath`/im/conversations/${cid}/hide`)

export const muteConversation = (cid: Id, isMuted: boolean) =>
  http.put(apiPath`/im/conversations/${cid}/mute`, { isMuted })

export const foldConversation = (cid: Id, isFolded: boolean) =>
  http.put(apiPath`/im/conversations/${cid}/fold`, { isFolded })

export const markConversation = (cid: Id, isMarked: boolean) =>
  http.put(apiPath`/im/conversations/${cid}/mark`, { isMarked })

export const pinConversation = (cid: Id, isPinned: boolean) =>
  http.put(apiPath`/im/conversations/${cid}/pin`, { isPinned })
