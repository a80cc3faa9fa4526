import { reactive, ref } from 'vue'
import {
  getKbImageUrlsByLang,
  getKbText,
  type QuickReply,
  type SendLanguage,
} from '@/domain/im/chat/quickReply'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { useImStore } from '@/store/modules/im'
import { guard } from '@/utils/permission'
import type { Chat } from '../context'
import { useKnowledgeBase } from './useKnowledgeBase'

/** Picks a quick reply and its language, then sends its text and its pictures. */
export function useQuickReplies({ conversation, composer, scroll }: Chat) {
  const im = useImStore()
  const { startAfresh, ...knowledgeBase } = useKnowledgeBase()
  const showKbPopup = ref(false)
  const showLangPicker = ref(false)
  let selectedKbItem: QuickReply | null = null

  function openKnowledgeBase() {
    if (!guard('message.knowledgeBase')) return
    composer.closeAccessoryPanels()
    showKbPopup.value = true
    void startAfresh()
  }

  function onKbItemClick(entry: QuickReply) {
    selectedKbItem = entry
    showLangPicker.value = true
  }

  async function sendKbReply(language: SendLanguage) {
    const entry = selectedKbItem
    if (!guard('message.knowledgeBase') || !entry) return
    const text = getKbText(entry, language)
    if (!text) return showToast(tr('该语言的回复内容未配置'))
    selectedKbItem = null
    showLangPicker.value = showKbPopup.value = false

    await composer.sendTextWithReply(text)
    composer.clearReplyDraft()
    for (const imageUrl of getKbImageUrlsByLang(entry, language))
      await im.sendImageMessage({ conversationId: conversation.chatId, imageUrl })
    scroll.scrollToSentMessageAfterSend()
  }

  return reactive({
    ...knowledgeBase,
    showKbPopup,
    showLangPicker,
    openKnowledgeBase,
    onKbItemClick,
    sendKbReply,
  })
}
