import { reactive } from 'vue'
import { useIsOpen } from '@/composables/useIsOpen'
import { useLeaveLater } from '@/composables/useLeaveLater'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { onLoad, onShow, usePage } from '@/platform/pages'
import { tab } from '@/utils/tab'
import { useGroupDetail } from './useGroupDetail'
import { useGroupPeople } from './useGroupPeople'

/** The group that the route names, read afresh whenever the page is shown. */
export function useGroupRecord() {
  const chatId = usePage().query.chatId ?? ''
  const group = reactive({ chatId, ...useGroupDetail(chatId), ...useGroupPeople(chatId) })
  const isOpen = useIsOpen()
  const leaveLater = useLeaveLater()

  /** Each read fails on its own, and the later ones still run. */
  async function loadPageData() {
    const steps = [
      group.tagOptions.retry,
      group.loadConversationDetail,
      () => Promise.all([group.members.retry(), group.loadGroupManagePermission()]),
      () => group.may.canInviteMembers && group.colleagues.retry(),
    ]
    for (const step of steps) if (isOpen()) await step()
  }

  onLoad(() => {
    if (chatId) return
    showToast(tr('群聊信息不存在'))
    leaveLater(400, tab.navigateBack)
  })
  onShow(() => chatId && withLoading(tr('加载中...'), loadPageData))

  return group
}

export type Group = ReturnType<typeof useGroupRecord>
