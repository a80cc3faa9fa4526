import { hasServerId, type ImMessage } from '@/domain/im/message'
import { isIdAtMost } from '@/domain/im/wire'
import type { Id, MaybeId } from '@/domain/values'
import { websocket } from '@/utils/websocket'
import type { ImState } from './state'

type Messages = readonly ImMessage[]

const newestIdIn = (messages: Messages): Id => messages.findLast(hasServerId)?.id ?? ''

/**
 * Knows where a loaded conversation may lack messages: behind its seam, the newest message that it held when the
 * socket was lost.
 */
export function createSeams(state: ImState) {
  /** Null where nothing can be missing, undefined while the first page loads, and '' after an empty history. */
  const seams = new Map<string, Id | null | undefined>()
  let interruptions = 0

  /** To be called before a read of the newest messages. The result takes what has come of it. */
  function noteRead(conversationId: Id) {
    const before = interruptions
    return (rows: Messages) => {
      const isFollowed = websocket.isConnected && before === interruptions
      seams.set(String(conversationId), isFollowed ? null : newestIdIn(rows))
    }
  }

  return {
    clear: () => seams.clear(),

    /** To be called when a socket is lost, and when one opens, before its first frame. */
    noteInterruption() {
      interruptions++
      for (const [key, seam] of seams)
        if (seam === null) seams.set(key, newestIdIn(state.getConversationMessages(key)))
    },

    noteRead,

    /** The same for a read that will replace the list, and any seam with it. The result takes null if it fails. */
    noteLoad(conversationId: Id) {
      const key = String(conversationId)
      const seam = seams.get(key)
      const held = state.getConversationMessages(key)
      seams.set(key, undefined)
      const noteLoaded = noteRead(conversationId)
      return (rows: Messages | null) => {
        if (rows) return noteLoaded(rows)
        const isUnsettled = seams.has(key) && seams.get(key) === undefined
        if (isUnsettled) seams.set(key, seam === null ? newestIdIn(held) : seam)
      }
    },

    isLoaded: (conversationId: MaybeId) => seams.has(String(conversationId)),

    hasFirstPage: (conversationId: Id) => seams.get(String(conversationId)) !== undefined,

    mayLackMessages: (conversationId: Id) => seams.get(String(conversationId)) != null,

    /** Whether rows from this one on leave no gap in the list. */
    isClosedBy(conversationId: Id, oldest: ImMessage) {
      const seam = seams.get(String(conversationId))
      return seam == null || isIdAtMost(oldest.id, seam)
    },
  }
}

export type Seams = ReturnType<typeof createSeams>
