import { Copy, Download, Forward, Languages, ListChecks, Reply, Star, Undo2 } from '@lucide/vue'
import type { Component } from 'vue'
import type { MenuAction } from '@/domain/im/actions/rules'
import type { ImMessage } from '@/domain/im/message'
import { tr } from '@/locales'
import { useChat } from '../../context'
import { saveFileToLocal, saveMediaToAlbum } from '../../media/saving'
import { useMessageActions } from '../context'
import { favoriteMessage } from '../favorites/saving'
import { recallMessage } from '../recall'

interface MenuItem {
  icon: Component
  label: (message: ImMessage) => string
  run: (message: ImMessage) => unknown
}

/** How each entry of the menu looks and what it does. Which ones a message gets is `getMenuActions`. */
export function useMenuItems(): Record<MenuAction, MenuItem> {
  const { chatId } = useChat().conversation
  const { reply, copy, translation, forward, selection } = useMessageActions()
  return {
    reply: { icon: Reply, label: () => tr('引用'), run: reply.startReplyMessage },
    copy: { icon: Copy, label: () => tr('复制'), run: copy.copyMessageText },
    partialCopy: { icon: Copy, label: () => '局部复制', run: copy.openPartialCopyPanel },
    favorite: { icon: Star, label: () => tr('收藏'), run: favoriteMessage },
    translate: {
      icon: Languages,
      label: translation.getMessageTranslationMenuText,
      run: translation.toggleMessageTranslation,
    },
    forward: { icon: Forward, label: () => tr('转发'), run: forward.showForwardDialog },
    multiSelect: { icon: ListChecks, label: () => tr('多选'), run: selection.startMultiForwardSelection },
    saveMedia: {
      icon: Download,
      label: () => tr('保存'),
      run: (message) => saveMediaToAlbum(chatId, message),
    },
    saveFile: { icon: Download, label: () => tr('保存'), run: (message) => saveFileToLocal(chatId, message) },
    recall: { icon: Undo2, label: () => tr('撤回'), run: (message) => recallMessage(chatId, message) },
  }
}
