import { reactive, ref, watch } from 'vue'
import { useDelay } from '@/composables/useDelay'
import { useLatest } from '@/composables/useLatest'
import { buildReplyPayload } from '@/domain/im/actions/quoting'
import type { ImMessage, ImReplyRef } from '@/domain/im/message'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { getCurrentUserDisplayName, useUserStore } from '@/store'
import type { Chat } from '../context'

const HIGHLIGHT_MS = 1800

/** Quoting a message, and the way back from a quote to the message it names. */
export function useReply({ conversation, history, composer, scroll }: Chat) {
  const user = useUserStore()
  const highlightMessageId = ref<string | null>(null)
  const after = useDelay()
  const latest = useLatest()

  function startReplyMessage(message: ImMessage) {
    const { chatName } = conversation
    const reply = buildReplyPayload(message, { myName: getCurrentUserDisplayName(user), chatName })
    if (!reply) return showToast(tr('该消息暂不支持引用'))
    composer.replyDraft = reply
    if (composer.panel === 'more') composer.panel = null
  }

  // The quote holds the words that its sender has taken back.
  watch(
    () => history.isRecalled(composer.replyDraft?.messageId),
    (isRecalled) => isRecalled && composer.clearReplyDraft(),
  )

  function highlightMessage(id: Id) {
    highlightMessageId.value = String(id)
    after(HIGHLIGHT_MS, () => (highlightMessageId.value = null))
  }

  async function jumpToReplyMessage({ messageId }: ImReplyRef) {
    if (!messageId) return showToast(tr('原消息不存在'))
    const isCurrent = latest.take()
    const isFound = await scroll.ensureMessageVisible(messageId)
    if (!isCurrent()) return
    if (!isFound) return showToast(tr('未找到原消息'))
    scroll.scrollToMessageNode(messageId)
    highlightMessage(messageId)
  }

  return reactive({
    startReplyMessage,
    jumpToReplyMessage,
    isHighlightedMessage: ({ id }: ImMessage) => String(id) === highlightMessageId.value,
  })
}
