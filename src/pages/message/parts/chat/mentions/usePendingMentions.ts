import { reactive, shallowRef, watch } from 'vue'
import { getPendingMentions, markMentionsAsRead } from '@/api/im'
import { useDelay } from '@/composables/useDelay'
import { useLatest } from '@/composables/useLatest'
import { mentionReadFields } from '@/domain/im/conversation'
import { isMessageMentioningMe } from '@/domain/im/message'
import { idOf, isSameId } from '@/domain/im/wire'
import { toRecord, type Id } from '@/domain/values'
import { tr } from '@/locales'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { useImStore } from '@/store/modules/im'
import { useUserStore } from '@/store/modules/user'
import { attempt } from '@/utils/attempt'
import { afterPaint } from '../afterPaint'
import type { MessageScroll } from '../list/useMessageScroll'
import { useArrivals } from '../useArrivals'
import type { Conversation } from '../useConversation'

/** A message that has only just peeped over the composer has not been seen. */
const ABOVE_COMPOSER_PX = 40
const MARK_AFTER_JUMP_MS = 320

/** The messages that mention the user and have not been seen yet, oldest first. */
export function usePendingMentions({ chatId }: Conversation, scroll: MessageScroll) {
  const im = useImStore()
  const { isVisible } = usePage()
  const pendingMentionMessages = shallowRef<Id[]>([])
  /** Marked, or being marked: an answer that was on its way meanwhile must not bring them back. */
  const marked = new Set<string>()
  const [load, jump] = [useLatest(), useLatest()]
  const after = useDelay()

  const isPending = (id: Id) => pendingMentionMessages.value.some((pending) => isSameId(pending, id))

  function queuePendingMention(id: Id | null) {
    if (id !== null && !isPending(id)) pendingMentionMessages.value = [...pendingMentionMessages.value, id]
  }

  useArrivals(chatId, (message) => {
    if (isMessageMentioningMe(message, useUserStore().userId)) queuePendingMention(idOf(message.id))
  })

  /** Those seen on another device are no longer in the answer, and go. */
  function loadPendingMentions() {
    const before = pendingMentionMessages.value
    return load.run(getPendingMentions(chatId), ({ rows }) => {
      const arrivedMeanwhile = pendingMentionMessages.value.filter((id) => !before.includes(id))
      pendingMentionMessages.value = []
      for (const row of rows) {
        const id = idOf(toRecord(row).messageId)
        if (!marked.has(String(id))) queuePendingMention(id)
      }
      arrivedMeanwhile.forEach(queuePendingMention)
    })
  }

  /** Once for each message, however many scroll events see it before the server has answered. */
  async function markMentionMessageRead(messageId: Id) {
    if (!isPending(messageId) || marked.has(String(messageId))) return
    marked.add(String(messageId))
    const reply = await attempt(markMentionsAsRead(chatId, [messageId]))
    if (!reply.ok) return void marked.delete(String(messageId))

    pendingMentionMessages.value = pendingMentionMessages.value.filter((id) => !isSameId(id, messageId))
    const listed = im.findConversation(chatId)
    if (listed) im.patchConversation(chatId, mentionReadFields(listed))
    bus.emit('im:mention-read', { conversationId: chatId, messageId })
  }

  function checkVisiblePendingMention() {
    const [first] = pendingMentionMessages.value
    if (first === undefined) return
    const top = scroll.getMessageViewportTop(first)
    const lowest = (scroll.scroller?.clientHeight ?? 0) - ABOVE_COMPOSER_PX
    if (top !== null && top >= 0 && top <= lowest) void markMentionMessageRead(first)
  }

  // What is on screen already needs no scrolling to be seen. The list is in its place once it has been painted.
  watch([pendingMentionMessages, () => scroll.drawn.blocks, isVisible], (_, __, onCleanup) => {
    if (isVisible.value) onCleanup(afterPaint(checkVisiblePendingMention))
  })

  async function jumpToNextPendingMention() {
    const [first] = pendingMentionMessages.value
    if (first === undefined) return
    const isCurrent = jump.take()
    const isFound = await scroll.ensureMessageVisible(first)
    if (!isCurrent()) return
    if (!isFound) return showToast(tr('未找到对应消息'))
    scroll.scrollToMessageNode(first)
    after(MARK_AFTER_JUMP_MS, () => markMentionMessageRead(first))
  }

  return reactive({
    pendingMentionMessages,
    loadPendingMentions,
    checkVisiblePendingMention,
    jumpToNextPendingMention,
  })
}

export type PendingMentions = ReturnType<typeof usePendingMentions>
