import type { ImConversationRow } from '@/domain/im/conversation'
import type { Id } from '@/domain/values'
import { apiPath, http, requestPage, requestRecord, type CallOptions } from '@/utils/request'
import { readRecord, unlessOff } from './requests'

export const getConversationList = (
  params: { pageNum: number; pageSize: number; keyword?: string },
  options?: CallOptions,
) =>
  unlessOff({ data: { rows: [], list: [], total: 0 }, rows: [], total: 0 }, () =>
    requestPage<ImConversationRow>({ url: '/im/conversations', params, ...options }),
  )

export const getConversation = (cid: Id, options?: CallOptions) =>
  readRecord<ImConversationRow>({ url: apiPath`/im/conversations/${cid}`, ...options }, 'conversationId')

export const getPrivateConversationByUser = (userId: Id) =>
  requestRecord<ImConversationRow>({ url: apiPath`/im/conversations/private/${userId}` })

export const createPrivateConversation = (targetUserId: Id) =>
  requestRecord<ImConversationRow>({
    url: '/im/conversations/private',
    method: 'post',
    data: { targetUserId },
  })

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
