import { getConversationMessages } from '@/api/im/messages'
import { mergeLocalMessageState, withNewestPage, withOlderPage } from '@/domain/im/history'
import type { ImMessage } from '@/domain/im/message'
import { mapMessageRow, type ImMessageRow } from '@/domain/im/messageRow'
import { isRecord, type Id, type MaybeId } from '@/domain/values'
import { useUserStore } from '@/store/modules/user'
import { attempt } from '@/utils/attempt'
import { isTemporary, quietly } from '@/utils/request'
import type { Seams } from './seams'
import type { ImState } from './state'

const PAGE_SIZE = 100

interface HistoryQuery {
  conversationId: Id
  /** The oldest message held; none asks for the newest page. */
  lastMessageId?: MaybeId
  pageSize?: number
  /** An older page goes before the list; the newest one replaces it. */
  prepend?: boolean
}

function mapRows(rows: ImMessageRow[]) {
  const source = { mode: 'history', user: useUserStore() } as const
  return rows.filter(isRecord).map((row) => mapMessageRow(row, source))
}

/**
 * Reads from the newest message back, page by page, until the rows reach far enough or the history begins. Null
 * when the server refuses, which says nothing of what it holds. A failed call rejects, without a toast.
 */
export async function readBack(
  conversationId: Id,
  isFarEnough: (oldest: ImMessage, rows: ImMessage[]) => boolean,
) {
  let rows: ImMessage[] = []
  for (;;) {
    const asked = await attempt(getConversationMessages(conversationId, rows[0]?.id, PAGE_SIZE, quietly))
    if (!asked.ok && isTemporary(asked.error)) throw asked.error
    const reply = asked.value
    if (!Array.isArray(reply?.rows)) return null
    const longer = withOlderPage(mapRows(reply.rows), rows)
    const [oldest] = longer
    if (!oldest || longer.length === rows.length) return rows
    rows = longer
    if (reply.rows.length < PAGE_SIZE || isFarEnough(oldest, rows)) return rows
  }
}

export function createHistory(state: ImState, seams: Seams) {
  /** A failed call rejects and leaves the list as it was. */
  async function loadConversationMessages({
    conversationId,
    lastMessageId,
    pageSize = PAGE_SIZE,
    prepend = false,
  }: HistoryQuery): Promise<{ rows: ImMessage[]; hasMore: boolean }> {
    const before = state.getConversationMessages(conversationId)
    const noteLoaded = prepend ? undefined : seams.noteLoad(conversationId)
    let rows: ImMessage[] | null = null
    try {
      const reply = await getConversationMessages(conversationId, lastMessageId, pageSize)
      if (!Array.isArray(reply?.rows)) return { rows: [], hasMore: false }

      const current = state.getConversationMessages(conversationId)
      rows = mergeLocalMessageState(mapRows(reply.rows), current)
      if (prepend) state.PREPEND_MESSAGES({ conversationId, messages: rows })
      else state.SET_MESSAGES({ conversationId, messages: withNewestPage(rows, current, before) })
      return { rows, hasMore: reply.rows.length >= pageSize }
    } finally {
      noteLoaded?.(rows)
    }
  }

  return { loadConversationMessages }
}
