import { defineContext } from '@/composables/defineContext'
import type { Chat } from '../context'
import { useFavoriteList } from './favorites/useFavoriteList'
import { useForward } from './forward/useForward'
import { useSelection } from './forward/useSelection'
import { useBubbleMenu } from './menu/useBubbleMenu'
import { useTranslation } from './useTranslation'
import { useCopy } from './useCopy'
import { useReply } from './useReply'

/** What can be done with a message that is already in the list. */
export const [provideMessageActions, useMessageActions] = defineContext('chat', (chat: Chat) => {
  const selection = useSelection(chat)
  return {
    menu: useBubbleMenu(chat, selection),
    reply: useReply(chat),
    copy: useCopy(chat),
    selection,
    forward: useForward(chat, selection),
    favorites: useFavoriteList(chat),
    translation: useTranslation(),
  }
})
