import { createPrivateConversation, getPrivateConversationByUser } from '@/api/im/conversations'
import { useBusy } from '@/composables/useBusy'
import { useIsOpen } from '@/composables/useIsOpen'
import { personName, type ImContact } from '@/domain/im/people'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { buildRoute, usePage, whenNavigationsSettle } from '@/platform/pages'
import { attempt } from '@/utils/attempt'
import { guard } from '@/utils/permission'
import { tab } from '@/utils/tab'

async function findOrCreateConversation(userId: Id) {
  // A refused lookup does not say that there is none.
  const found = await getPrivateConversationByUser(userId)
  return found.data?.conversationId || (await createPrivateConversation(userId)).data?.conversationId
}

/** Gives the function that opens the user's conversation with a colleague. */
export function usePrivateChat() {
  const { isVisible } = usePage()
  const isOpen = useIsOpen()
  const { run } = useBusy()

  async function openChatWith(contact: ImContact) {
    const found = await attempt(withLoading(tr('加载中...'), () => findOrCreateConversation(contact.userId)))
    if (!isOpen()) return
    if (!found.value) {
      console.warn('[contacts] chat not opened', found.ok ? 'no conversation id' : found.error)
      return showToast(tr('发起聊天失败'))
    }
    const query = { chatId: found.value, name: personName(contact), type: 'direct' }
    await whenNavigationsSettle()
    if (isVisible.value) await tab.navigateTo(buildRoute('/pages/message/chat', query))
  }

  return (contact: ImContact) => guard('message.chat') && run(() => openChatWith(contact))
}
