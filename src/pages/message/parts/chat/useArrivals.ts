import { useAppEvent } from '@/composables/useAppEvent'
import type { ImMessage } from '@/domain/im/message'
import { isSameId } from '@/domain/im/wire'
import type { Id } from '@/domain/values'
import { usePage } from '@/platform/pages'

/** Hears the messages that arrive in a conversation while its page is on screen. */
export function useArrivals(chatId: Id, onNewMessageReceived: (message: ImMessage) => void) {
  const { isVisible } = usePage()
  useAppEvent('im:newMessage', ({ conversationId, message }) => {
    if (isVisible.value && isSameId(conversationId, chatId)) onNewMessageReceived(message)
  })
}
