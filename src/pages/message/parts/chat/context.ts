import { defineContext } from '@/composables/defineContext'
import { useImFontClass } from '@/composables/useImFontClass'
import { useComposer } from './composer/useComposer'
import { useMessagePictures } from './list/useMessagePictures'
import { useMessageScroll } from './list/useMessageScroll'
import { usePendingMentions } from './mentions/usePendingMentions'
import { useChatStart } from './useChatStart'
import { useConversation } from './useConversation'
import { useHistory } from './useHistory'
import { useReadSync } from './useReadSync'

/** What the sections of a chat page share. Write `composer.text`: a destructured field would lose its reactivity. */
export const [provideChat, useChat] = defineContext('chat', () => {
  const conversation = useConversation()
  const history = useHistory(conversation)
  const read = useReadSync(conversation, history)
  const scroll = useMessageScroll(conversation, history, read)
  const composer = useComposer(conversation, scroll, read)
  const pendingMentions = usePendingMentions(conversation, scroll)
  const pictures = useMessagePictures()
  useChatStart({ conversation, history, read, pendingMentions })

  const imFontClass = useImFontClass()

  return { conversation, history, read, scroll, composer, pendingMentions, pictures, imFontClass }
})

export type Chat = ReturnType<typeof useChat>
