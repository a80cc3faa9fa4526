import type { ImUploadResult } from '@/api/im'
import { useLatest } from '@/composables/useLatest'
import { withLoading } from '@/platform/feedback'
import { getTopPage, usePage } from '@/platform/pages'
import { useImStore } from '@/store/modules/im'
import { attempt } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'
import type { Chat } from '../context'

const SOCKET_WAIT_MS = 5000

/** What every send of a local file shares. One that has begun is finished after its page has closed. */
export function useUploads({ scroll }: Chat) {
  const im = useImStore()
  const { url } = usePage()
  const isOpen = useLatest().take()
  const isSameUser = noteSession()

  return {
    /** Shows the mask only while this chat is the top page. */
    upload(maskText: string, work: () => Promise<ImUploadResult>) {
      return attempt(isOpen() && getTopPage()?.url === url ? withLoading(maskText, work) : work())
    },

    whenSocketIsBack: () => im.ensureConnected({ longestWait: SOCKET_WAIT_MS }),

    /** Whether the message is on its way. Sends nothing once another user has signed in. */
    async send(action: () => Promise<{ status?: string }>): Promise<boolean> {
      if (!isSameUser()) return false
      const { status } = await action()
      if (isOpen()) void scroll.scrollToSentMessageAfterSend()
      return status !== 'failed'
    },
  }
}
