import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { toDisplayText, toRawText } from '@/domain/im/chat/composerText'
import { buildTextExtraData, type Mention } from '@/domain/im/chat/mentions'
import type { ImReplyRef } from '@/domain/im/message'
import { useImStore } from '@/store/modules/im'
import { useUserStore } from '@/store/modules/user'
import { guard } from '@/utils/permission'
import type { MessageScroll } from '../list/useMessageScroll'
import { useMentionPicker } from '../mentions/useMentionPicker'
import type { Conversation } from '../useConversation'
import type { ReadSync } from '../useReadSync'

type Panel = 'emoji' | 'more'

const newDraft = () => ({
  /** With emoji codes, as it is sent. */
  text: ref(''),
  mentioned: shallowRef<Mention[]>([]),
  replyDraft: shallowRef<ImReplyRef | null>(null),
})

/** By user and conversation: the pages of one chat share what is being written, and the next one finds it. */
const drafts = new Map<string, ReturnType<typeof newDraft>>()

/** The message being written, the open panel and voice mode. */
export function useComposer(conversation: Conversation, scroll: MessageScroll, read: ReadSync) {
  const im = useImStore()
  const place = `${useUserStore().userId} ${conversation.chatId}`
  const draft = drafts.get(place) ?? newDraft()
  drafts.set(place, draft)
  const { text, mentioned, replyDraft } = draft
  const panel = ref<Panel | null>(null)
  const voiceMode = ref(false)
  const display = computed(() => toDisplayText(text.value))
  const mentions = useMentionPicker(conversation, text, mentioned)

  /** The text as it was before the current edit, which under an input method takes several input events. */
  let mentionInputSnapshot: string | undefined

  function handleTextInput(displayText: string, { isComposing = false } = {}) {
    mentionInputSnapshot ??= text.value
    text.value = toRawText(displayText, display.value.tokenMap)
    if (isComposing) return
    if (text.value !== mentionInputSnapshot) mentions.applyMentionRules(mentionInputSnapshot)
    mentionInputSnapshot = undefined
  }
  // A route that names no type leaves it to the detail to say that this is a group.
  watch(
    () => conversation.isGroup,
    () => mentionInputSnapshot === undefined && mentions.applyMentionRules(text.value),
  )

  /** Closes the mention sheet too. */
  function closeAccessoryPanels() {
    panel.value = null
    mentions.closeMentionPicker()
  }

  function togglePanel(name: Panel) {
    const opens = panel.value !== name
    closeAccessoryPanels()
    if (!opens) return
    panel.value = name
    scroll.scrollToBottom(true)
  }

  /** Sends the text with the reply draft, which the caller then clears. Null when the user may not send texts. */
  function sendTextWithReply(content: string, mentioned: Mention[] = []) {
    if (!guard('message.text')) return null
    const extraData = buildTextExtraData(mentioned, replyDraft.value)
    return im.sendTextMessage({ conversationId: conversation.chatId, content, extraData })
  }

  async function sendText() {
    const content = text.value.trim()
    const sending = content ? sendTextWithReply(content, mentions.getActiveMentions()) : null
    if (!sending) return
    text.value = ''
    replyDraft.value = null
    mentions.clearMentions()
    if (panel.value === 'emoji') panel.value = null
    await sending
    scroll.scrollToSentMessageAfterSend()
  }

  return reactive({
    text,
    display,
    replyDraft,
    panel,
    voiceMode,
    mentions,
    handleTextInput,
    sendText,
    sendTextWithReply,
    closeAccessoryPanels,
    toggleEmojiPanel: () => togglePanel('emoji'),
    toggleMorePanel: () => togglePanel('more'),
    clearReplyDraft: () => void (replyDraft.value = null),
    toggleVoiceMode() {
      voiceMode.value = !voiceMode.value
      closeAccessoryPanels()
    },
    /** At the end, wherever the caret is. */
    insertEmojiCode(code: string) {
      text.value += code
      scroll.scrollToBottom()
    },
    onInputFocus() {
      closeAccessoryPanels()
      read.noteReading()
    },
  })
}
