import { useDebounceFn } from '@vueuse/core'
import { batchMarkAsRead, getConversationList } from '@/api/im/conversations'
import {
  conversationIdText,
  isMutedOrFolded,
  rowUnreadCount,
  type ImConversationRow,
} from '@/domain/im/conversation'
import { isRecord, sumOf, toNumber, type Id } from '@/domain/values'
import { getToken, noteSession } from '@/utils/auth'
import { errorText, quietly, type CallOptions } from '@/utils/request'
import { websocket } from '@/utils/websocket'
import type { ImState } from './state'

interface Paging {
  pageSize?: number
  maxPages?: number
}

async function fetchAllRows(paging: Paging = {}, options?: CallOptions): Promise<ImConversationRow[]> {
  const pageSize = Math.max(toNumber(paging.pageSize) || 100, 1)
  const maxPages = Math.max(toNumber(paging.maxPages) || 50, 1)
  const all = new Map<string, ImConversationRow>()
  for (let pageNum = 1; pageNum <= maxPages; pageNum++) {
    const { rows, total } = await getConversationList({ pageNum, pageSize }, options)
    const known = all.size
    for (const row of rows.filter(isRecord)) all.set(conversationIdText(row), row)
    // Some servers go on giving the last page.
    if (rows.length < pageSize || all.size === known || (total > 0 && all.size >= total)) break
  }
  return [...all.values()]
}

/** Lets the server hear first what was read on the device that has just sent a message. */
const RECOUNT_DELAY_MS = 1000
/** A sum is asked for again while messages come in, but not for ever. */
const MAX_SUMS = 3

/** The unread total as the server has it, and telling the server what was read. */
export function createUnread(state: ImState) {
  let recountsAsked = 0
  let recountApplied = 0

  /** Only logs: the badges derive from `unreadCount` and need no update. */
  function updateTabBarBadge() {
    console.debug('[im] unread messages:', state.unreadCount.value)
  }

  function setUnreadCount(count: number) {
    state.UPDATE_UNREAD_COUNT(count)
    updateTabBarBadge()
  }

  /** Asks anew when the total moved meanwhile: the server may have summed up before that message or reading. */
  async function fetchSettledRows(paging?: Paging) {
    for (let sums = 1; ; sums++) {
      const [moves, before] = [state.countUnreadMoves(), state.conversations.value]
      const rows = await fetchAllRows(paging, quietly)
      if (moves === state.countUnreadMoves() || sums === MAX_SUMS)
        return { rows, kept: state.countedHere(before) }
    }
  }

  /** Never rejects: a failure answers 0 and leaves the count as it was, without a word. */
  async function refreshUnreadCount(paging?: Paging): Promise<number> {
    const turn = ++recountsAsked
    try {
      const { rows, kept } = await fetchSettledRows(paging)
      const total = sumOf(rows, (row) =>
        isMutedOrFolded(row) ? 0 : (kept.get(conversationIdText(row))?.unread ?? rowUnreadCount(row)),
      )
      // A slow recount must not undo one that was asked for after it.
      if (turn > recountApplied) {
        recountApplied = turn
        state.takeSummedRows(rows, kept)
        setUnreadCount(total)
      }
      return total
    } catch (error) {
      console.warn('[im] unread count could not be refreshed', errorText(error))
      return 0
    }
  }

  const recountSoon = useDebounceFn(() => getToken() && refreshUnreadCount(), RECOUNT_DELAY_MS)

  /** Marks every conversation read, muted ones too, and answers how many had anything unread. */
  async function clearUnreadConversations(paging?: Paging): Promise<number> {
    const isSameSession = noteSession()
    const rows = await fetchAllRows(paging)
    const ids = rows.filter(rowUnreadCount).map(conversationIdText).filter(Boolean)
    if (ids.length === 0) return 0

    const results = await Promise.allSettled(ids.map(batchMarkAsRead))
    if (!isSameSession()) return 0
    const failure = results.find((result) => result.status === 'rejected')
    if (failure) {
      await refreshUnreadCount(paging)
      throw failure.reason ?? new Error('clear unread conversations failed')
    }
    state.CLEAR_ALL_CONVERSATIONS_UNREAD()
    updateTabBarBadge()
    return ids.length
  }

  function markAsRead({ conversationId, messageId }: { conversationId: Id; messageId: Id }) {
    websocket.markAsRead(messageId)
    state.CLEAR_CONVERSATION_UNREAD(conversationId)
    updateTabBarBadge()
  }

  /** The receipt is not queued: while the socket is down it is dropped. */
  function sendReadReceipt(conversationId: Id) {
    websocket.sendReadReceipt(conversationId)
  }

  return {
    recountSoon,
    updateTabBarBadge,
    setUnreadCount,
    refreshUnreadCount,
    clearUnreadConversations,
    markAsRead,
    sendReadReceipt,
  }
}
