import { removeConversationMember } from '@/api/im'
import { useBusy } from '@/composables/useBusy'
import { useLeaveLater } from '@/composables/useLeaveLater'
import { MINE_PAGE } from '@/domain/permission/pages'
import { tr } from '@/locales'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import { useImStore } from '@/store/modules/im'
import { attempt, tellFailure } from '@/utils/attempt'
import { guard } from '@/utils/permission'
import { tab } from '@/utils/tab'
import { confirmHere } from '@/utils/confirmHere'
import { MANAGE_GROUP } from './useGroupPeople'
import type { Group } from './useGroupRecord'

const navigateToMessageList = () => tab.reLaunch(guard('message.view') ? '/pages/message/index' : MINE_PAGE)

/** The owner may ask too: the server decides. */
export function useLeaveGroup(group: Group) {
  const im = useImStore()
  const leaveLater = useLeaveLater()
  const { busy: leavingGroup, run } = useBusy()

  async function leave() {
    const left = await attempt(removeConversationMember(group.chatId, group.myUserId))
    if (!left.ok) return tellFailure(left, tr('退出群聊失败'), 'network')
    bus.emit('im:conversation-list-refresh')
    await im.refreshUnreadCount()
    showToast(tr('已退出群聊'), { icon: 'success' })
    leaveLater(300, navigateToMessageList)
  }

  async function leaveGroup() {
    if (leavingGroup.value || !guard(MANAGE_GROUP)) return
    if (!group.canLeaveGroup) return showToast(tr('您已不在该群聊中'))
    const content = tr('确认退出当前群聊？退出后将不再接收该群聊的新消息。')
    const question = { title: tr('退出群聊'), content, confirmColor: 'var(--color-danger)' }
    if (await confirmHere(question)) await run(leave)
  }

  return { leavingGroup, leaveGroup }
}
