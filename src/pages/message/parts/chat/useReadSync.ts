import { onScopeDispose } from 'vue'
import { batchMarkAsRead } from '@/api/im'
import type { Id } from '@/domain/values'
import { useImStore } from '@/store/modules/im'
import { attempt } from '@/utils/attempt'
import { useLatest } from '@/utils/latest'

const SERVER_MARK_EVERY_MS = 1500
const AFTER_SCROLL_MS = 3000
const OWN_SCROLL_QUIET_MS = 800

/** Tells the store, the other members and the server that the user has seen the conversation. */
export function useReadSync({ chatId }: { chatId: Id }) {
  const im = useImStore()
  const isOpen = useLatest().take()
  let lastConversationReadSyncAt = 0
  let suppressReadScrollUntil = 0
  let scrollThrottleTimer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(scrollThrottleTimer))

  /** False when the server's mark failed; the phone's own count stays cleared. */
  async function triggerConversationRead({ syncServer = false, forceSync = false } = {}) {
    if (!chatId || !isOpen()) return false
    im.sendReadReceipt(chatId)
    im.CLEAR_CONVERSATION_UNREAD(chatId)
    const isDue = forceSync || Date.now() - lastConversationReadSyncAt >= SERVER_MARK_EVERY_MS
    if (!syncServer || !isDue) return true

    lastConversationReadSyncAt = Date.now()
    const marked = await attempt(batchMarkAsRead(chatId))
    if (!marked.ok) lastConversationReadSyncAt = 0
    // Clears what arrived during the call, unless the user has left the chat and cannot have seen it.
    else if (isOpen()) im.CLEAR_CONVERSATION_UNREAD(chatId)
    return marked.ok
  }

  /** For every sign of reading: a tap, the focus, a send. */
  const noteReading = () => void triggerConversationRead({ syncServer: true })

  function noteScroll() {
    scrollThrottleTimer ??= setTimeout(() => {
      scrollThrottleTimer = undefined
      if (Date.now() >= suppressReadScrollUntil) noteReading()
      else noteScroll()
    }, AFTER_SCROLL_MS)
  }

  /** The screen has scrolled by itself, which is no sign of reading. */
  function noteOwnScroll() {
    suppressReadScrollUntil = Date.now() + OWN_SCROLL_QUIET_MS
  }

  return { triggerConversationRead, noteReading, noteScroll, noteOwnScroll }
}

export type ReadSync = ReturnType<typeof useReadSync>
