import type { ImUploadResult } from '@/api/im'
import { useIsOpen } from '@/composables/useIsOpen'
import type { ImMessage } from '@/domain/im/message'
import { withLoading } from '@/platform/feedback'
import { releaseTempFile } from '@/platform/files'
import { getTopPage, usePage } from '@/platform/pages'
import { useImStore } from '@/store/modules/im'
import { attempt } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'
import { websocket } from '@/utils/websocket'
import type { Chat } from '../context'

const SOCKET_WAIT_MS = 5000

/** The user has been told of a message that is "waiting" for the socket. */
export type SendResult = 'sent' | 'waiting' | 'failed'

/** What every send of a local file shares. One that has begun is finished after its page has closed. */
export function useUploads({ conversation, scroll }: Chat) {
  const im = useImStore()
  const { url } = usePage()
  const conversationId = conversation.chatId
  const isOpen = useIsOpen()
  const isSameUser = noteSession()

  return {
    /** Shows the mask only while this chat is the top page. `clientMsgId` names the message that waits for the file. */
    upload(maskText: string, work: () => Promise<ImUploadResult>, clientMsgId?: string) {
      im.UPDATE_MESSAGE_STATUS({ conversationId, messageId: clientMsgId, status: 'sending' })
      return attempt(isOpen() && getTopPage()?.url === url ? withLoading(maskText, work) : work())
    },

    whenSocketIsBack: () => im.ensureConnected({ longestWait: SOCKET_WAIT_MS }),

    isSameUser,

    /**
     * Sends nothing once another user has signed in. `path` is released, unless the message waits with it in the list.
     */
    async send(action: () => Promise<ImMessage>, path = ''): Promise<SendResult> {
      const message = isSameUser() ? await action() : undefined
      if (!message?.localPath) releaseTempFile(path)
      if (message && isOpen()) void scroll.scrollToSentMessageAfterSend()
      if (!message || message.status === 'failed') return 'failed'
      return websocket.queue.isWaiting(message.clientMsgId) ? 'waiting' : 'sent'
    },
  }
}
