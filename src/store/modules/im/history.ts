import { getConversationMessages } from '@/api/im/messages'
import { mergeLocalMessageState, withNewestPage } from '@/domain/im/history'
import type { ImMessage } from '@/domain/im/message'
import { mapMessageRow } from '@/domain/im/messageRow'
import { isRecord, type Id, type MaybeId } from '@/domain/values'
import { useUserStore } from '@/store/modules/user'
import type { ImState } from './state'

interface HistoryQuery {
  conversationId: Id
  /** The oldest message held; none asks for the newest page. */
  lastMessageId?: MaybeId
  pageSize?: number
  /** An older page goes before the list; the newest one replaces it. */
  prepend?: boolean
}

export function createHistory(state: ImState) {
  /** A failed call rejects and leaves the list as it was. */
  async function loadConversationMessages({
    conversationId,
    lastMessageId,
    pageSize = 100,
    prepend = false,
  }: HistoryQuery): Promise<{ rows: ImMessage[]; hasMore: boolean }> {
    const before = state.getConversationMessages(conversationId)
    const reply = await getConversationMessages(conversationId, lastMessageId, pageSize)
    if (!Array.isArray(reply?.rows)) return { rows: [], hasMore: false }

    const current = state.getConversationMessages(conversationId)
    const source = { mode: 'history', user: useUserStore() } as const
    const page = reply.rows.filter(isRecord).map((row) => mapMessageRow(row, source))
    const rows = mergeLocalMessageState(page, current)
    if (prepend) state.PREPEND_MESSAGES({ conversationId, messages: rows })
    else state.SET_MESSAGES({ conversationId, messages: withNewestPage(rows, current, before) })
    return { rows, hasMore: reply.rows.length >= pageSize }
  }

  return { loadConversationMessages }
}
