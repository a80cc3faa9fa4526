import { batchMarkAsRead } from '@/api/im'
import { useIsOpen } from '@/composables/useIsOpen'
import type { Id } from '@/domain/values'
import { onHide, onUnload, usePage } from '@/platform/pages'
import { useImStore } from '@/store/modules/im'
import { attempt } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'
import type { History } from './useHistory'

const SERVER_MARK_EVERY_MS = 1500
const AFTER_SCROLL_MS = 3000
const OWN_SCROLL_QUIET_MS = 800

/** Tells the store, the other members and the server that the user has seen the conversation. */
export function useReadSync({ chatId }: { chatId: Id }, history: Pick<History, 'isLoaded'>) {
  const im = useImStore()
  const { isVisible } = usePage()
  const isSameUser = noteSession()
  const isOpen = useIsOpen()
  let lastConversationReadSyncAt = 0
  let suppressReadScrollUntil = 0
  let scrollThrottleTimer: ReturnType<typeof setTimeout> | undefined

  const isMarkDue = () => Date.now() - lastConversationReadSyncAt >= SERVER_MARK_EVERY_MS

  /** False when the server's mark failed, the phone's own count stays cleared; or when not all has been shown. */
  async function triggerConversationRead({ syncServer = false, forceSync = false } = {}) {
    if (!history.isLoaded || !isOpen()) return false
    im.CLEAR_CONVERSATION_UNREAD(chatId)
    // The marks are for the whole conversation, with whatever came while the socket was down.
    if (im.mayLackMessages(chatId) && !(await im.catchUp(chatId))) return false
    im.sendReadReceipt(chatId)
    if (!syncServer || !(forceSync || isMarkDue())) return true

    lastConversationReadSyncAt = Date.now()
    const marked = await attempt(batchMarkAsRead(chatId))
    if (!marked.ok) lastConversationReadSyncAt = 0
    // Clears what arrived during the call, unless the chat is off the screen and it cannot have been seen.
    else if (isVisible.value) im.CLEAR_CONVERSATION_UNREAD(chatId)
    return marked.ok
  }

  /** For every sign of reading: a tap, the focus, a send. */
  const noteReading = () => void triggerConversationRead({ syncServer: true })

  /** Also for a message that comes into view without any scrolling. */
  function noteScroll() {
    // The list also follows the messages that arrive while nobody looks.
    if (!isVisible.value) return
    scrollThrottleTimer ??= setTimeout(() => {
      scrollThrottleTimer = undefined
      const isQuiet = Date.now() >= suppressReadScrollUntil
      // A message may have come since a tap marked the chat a moment ago, and needs a mark of its own.
      if (!isQuiet || !isMarkDue()) noteScroll()
      if (isQuiet) noteReading()
    }, AFTER_SCROLL_MS)
  }

  /** What the timer was about to mark has been seen, and must not come back as unread in the conversation list. */
  function markBeforeLeaving() {
    if (scrollThrottleTimer === undefined) return
    clearTimeout(scrollThrottleTimer)
    scrollThrottleTimer = undefined
    if (isSameUser()) void triggerConversationRead({ syncServer: true, forceSync: true })
  }
  onHide(markBeforeLeaving)
  onUnload(markBeforeLeaving)

  /** The screen has scrolled by itself, which is no sign of reading. */
  function noteOwnScroll() {
    suppressReadScrollUntil = Date.now() + OWN_SCROLL_QUIET_MS
  }

  return { triggerConversationRead, noteReading, noteScroll, noteOwnScroll }
}

export type ReadSync = ReturnType<typeof useReadSync>
