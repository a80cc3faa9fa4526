import {
  batchMarkAsRead,
  hideConversation,
  markConversationUnread,
  pinConversation,
} from '@/api/im/conversations'
import type { ImConversation } from '@/domain/im/conversation'
import { isSameId } from '@/domain/im/wire'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { buildRoute } from '@/platform/pages'
import { useImStore } from '@/store/modules/im'
import { attempt, tellFailure } from '@/utils/attempt'
import { guard } from '@/utils/permission'
import { tab } from '@/utils/tab'
import { confirmHere } from '@/utils/confirmHere'

const CHAT = 'message.chat'

export function goChat(chat: Pick<ImConversation, 'id' | 'name' | 'type' | 'members' | 'orderId'>) {
  if (!guard(CHAT)) return
  const { id: chatId, name, type, members, orderId } = chat
  const query = { chatId, name, type, members: JSON.stringify(members), orderId }
  void tab.navigateTo(buildRoute('/pages/message/chat', query))
}

export async function handleToggleUnread({ id, unread }: ImConversation) {
  if (!guard(CHAT)) return
  const hasUnread = unread > 0
  const mark = hasUnread ? batchMarkAsRead : markConversationUnread
  const marked = await attempt(mark(id))
  if (!marked.ok) return tellFailure(marked, tr('操作失败'), 'all')
  const im = useImStore()
  // A message that came during the call is still unread.
  const cameSince = (im.findConversation(id)?.unread ?? 0) - unread
  im.patchConversation(id, { unread: Math.max(cameSince, hasUnread ? 0 : 1) })
  showToast(hasUnread ? tr('已读') : tr('未读'), { icon: 'success' })
  void im.refreshUnreadCount()
}

export async function handlePin(chat: ImConversation) {
  if (!guard(CHAT)) return
  const isPinned = !chat.isPinned
  const pinned = await attempt(pinConversation(chat.id, isPinned))
  if (!pinned.ok) return tellFailure(pinned, tr('操作失败'), 'all')
  useImStore().patchConversation(chat.id, { isPinned })
  showToast(isPinned ? tr('已置顶') : tr('已取消置顶'), { icon: 'success' })
}

export async function handleHide({ id }: ImConversation) {
  if (!guard(CHAT)) return
  if (!(await confirmHere({ title: tr('提示'), content: tr('确定要隐藏该会话吗？') }))) return
  const hidden = await attempt(hideConversation(id))
  if (!hidden.ok) return tellFailure(hidden, tr('隐藏失败'), 'all')
  const im = useImStore()
  im.SET_CONVERSATIONS(im.conversations.filter((chat) => !isSameId(chat.id, id)))
  showToast(tr('已隐藏'), { icon: 'success' })
  void im.refreshUnreadCount()
}
