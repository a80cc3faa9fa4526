import { ref, watch } from 'vue'
import { useIsOpen } from '@/composables/useIsOpen'
import { useLeaveLater } from '@/composables/useLeaveLater'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { onHide, onLoad, onShow, onUnload, usePage } from '@/platform/pages'
import { useImStore } from '@/store/modules/im'
import { useUserStore } from '@/store/modules/user'
import { pause } from '@/utils/pause'
import { tab } from '@/utils/tab'
import type { PendingMentions } from './mentions/usePendingMentions'
import type { Conversation } from './useConversation'
import type { History } from './useHistory'
import type { ReadSync } from './useReadSync'

const USER_TRIES = 20
const USER_TRY_MS = 500
/** A history that is read before the socket opens has to be read again after it. */
const SOCKET_WAIT_MS = 500

interface Pieces {
  conversation: Conversation
  history: History
  read: ReadSync
  pendingMentions: PendingMentions
}

/** Starts the chat, and makes it the store's current conversation whenever its page is on screen. */
export function useChatStart({ conversation, history, read, pendingMentions }: Pieces) {
  const im = useImStore()
  const { isVisible } = usePage()
  const user = useUserStore()
  const isOpen = useIsOpen()
  const leaveLater = useLeaveLater()
  const hasStarted = ref(false)
  /** For the socket, which may have come or not. */
  const hasWaited = ref(false)

  async function waitForUserId() {
    for (let tries = 0; tries < USER_TRIES && !user.userId && isOpen(); tries++) await pause(USER_TRY_MS)
    return user.userId
  }

  /** The store can take off the unread total only what it holds, and the conversation list may never have loaded. */
  async function markOpened() {
    await im.ensureConversationExists({ conversationId: conversation.chatId })
    return read.triggerConversationRead({ syncServer: true, forceSync: true })
  }

  async function initChatPage() {
    const userId = await waitForUserId()
    if (!isOpen()) return
    if (!userId) {
      console.warn('[Chat] 等待用户信息超时')
      showToast(tr('请先登录'))
      return leaveLater(1500, tab.navigateBack)
    }
    await im.ensureConnected({ longestWait: SOCKET_WAIT_MS })
    if (!isOpen() || !conversation.chatId) return

    void im.ensureConnected().then(() => (hasWaited.value = true))
    void history.loadMessages()
    // A group's detail is loaded by every show, the first one too.
    if (!conversation.isGroup) void conversation.loadConversationDetail()
    hasStarted.value = true
  }

  // Before that nobody has seen its messages, or some may have been missed.
  watch(() => hasWaited.value && history.isLoaded && isVisible.value, markOpened, { once: true })
  // A route that names no type leaves it to the detail to say that this is a group.
  const isStartedGroup = () => hasStarted.value && conversation.isGroup
  watch(isStartedGroup, pendingMentions.loadPendingMentions, { once: true })
  watch(
    () => isStartedGroup() && history.hasOpened,
    () => Promise.all([conversation.loadConversationMembers(), conversation.loadGroupManagePermission()]),
    { once: true },
  )

  onLoad(initChatPage)
  onShow(async () => {
    if (!conversation.chatId) return
    im.SET_CURRENT_CONVERSATION(conversation.chatId)
    if (hasStarted.value) void im.catchUp(conversation.chatId)
    // One that came while another page lay on top was not heard here.
    if (isStartedGroup()) void pendingMentions.loadPendingMentions()
    // Group management may have renamed it.
    if (conversation.isGroup) await conversation.loadConversationDetail()
  })
  onHide(() => im.SET_CURRENT_CONVERSATION(null))
  onUnload(() => im.SET_CURRENT_CONVERSATION(null))
}
