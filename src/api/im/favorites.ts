import type { ImMessageRow } from '@/domain/im/messageRow'
import type { Id } from '@/domain/values'
import { apiPath, http } from '@/utils/request'

export interface FavoriteRow {
  favoriteId: Id
  /** A type's name, such as "image". */
  messageType: string
  previewText?: string
  title?: string
  /** The saved message's `content` and `extraData`. */
  payloadJson?: string | Record<string, unknown>
  lastUsedAt?: string | null
}

export const getFavoriteList = (params?: { limit?: number }) =>
  http.page<FavoriteRow>('/im/favorites', { params })

export const addFavoriteFromMessage = (messageId: Id) =>
  http.post<{ duplicated?: boolean } | null>('/im/favorites/from-message', { messageId })

export const batchAddFavorites = (messageIds: Id[]) =>
  http.post<{ successCount?: number; duplicatedCount?: number } | null>('/im/favorites/batch-from-messages', {
    messageIds,
  })

export const sendFavorite = (favoriteId: Id, conversationId: Id) =>
  http.post<ImMessageRow | null>(apiPath`/im/favorites/${favoriteId}/send`, { conversationId })

export const deleteFavorite = (favoriteId: Id) => http.delete(apiPath`/im/favorites/${favoriteId}`)
