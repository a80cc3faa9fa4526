import type { OutgoingMessage } from '@/domain/im/kinds'
import type { ImMessageRow } from '@/domain/im/messageRow'
import type { Id, MaybeId } from '@/domain/values'
import { apiPath, http, type ApiResponse, type CallOptions } from '@/utils/request'

export interface Translation {
  translatedText?: string
  fromLang?: string
  toLang?: string
}

/** Oldest first. */
export const getConversationMessages = (
  cid: Id,
  lastMessageId?: MaybeId,
  pageSize = 100,
  options?: CallOptions,
): Promise<ApiResponse & { rows?: ImMessageRow[] }> =>
  http.get(apiPath`/im/conversations/${cid}/messages`, { params: { lastMessageId, pageSize }, ...options })

/**
 * Posts a message over HTTP; it comes back over the socket like any other. A failure shows no toast: forwarding,
 * the only caller, reports once at its end.
 */
export const sendMessage = (message: OutgoingMessage) =>
  http.post('/im/messages', message, { silentErrorToast: true })

export const markAsRead = (messageId: Id) => http.post(apiPath`/im/messages/${messageId}/read`)

export const recallMessage = (messageId: Id) => http.post(apiPath`/im/messages/${messageId}/recall`)

export const translateMessage = (messageId: Id, targetLang = 'cn') =>
  http.record<Translation>(apiPath`/im/messages/${messageId}/translate`, {
    method: 'post',
    data: { targetLang },
  })

export const getPendingMentions = (cid: Id) =>
  http.page<{ messageId: Id }>(apiPath`/im/conversations/${cid}/mentions/pending`)

/** A failure shows no toast: the chat tries again whenever the message is seen. */
export const markMentionsAsRead = (cid: Id, messageIds: Id[]) =>
  http.post(apiPath`/im/conversations/${cid}/mentions/read`, { messageIds }, { silentErrorToast: true })
