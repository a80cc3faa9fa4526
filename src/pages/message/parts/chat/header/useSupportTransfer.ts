import { computed, reactive, ref, shallowRef } from 'vue'
import { getContactList, getConversationMessages, transferSupportConversation } from '@/api/im'
import { useBusy } from '@/composables/useBusy'
import { useLatest } from '@/composables/useLatest'
import { useLeaveLater } from '@/composables/useLeaveLater'
import type { ImContact } from '@/domain/im/people'
import { filterSupportStaff } from '@/domain/im/chat/supportTransfer'
import { isSameId } from '@/domain/im/wire'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { useUserStore } from '@/store/modules/user'
import { attempt, tellFailure } from '@/utils/attempt'
import { guard } from '@/utils/permission'
import { isTemporary, isUnanswered, quietly } from '@/utils/request'
import { tab } from '@/utils/tab'
import type { Conversation } from '../useConversation'

/** Hands a support conversation to a colleague, at one tap. */
export function useSupportTransfer({ chatId }: Conversation) {
  const supportStaffList = shallowRef<ImContact[]>([])
  const showTransferPopup = ref(false)
  const transferKeyword = ref('')
  const { busy: transferringSupport, run } = useBusy()
  const latest = useLatest()
  const leaveLater = useLeaveLater()
  let isUnsettled = false

  async function showSupportTransferPicker() {
    if (!guard('message.support.transfer') || !chatId || transferringSupport.value) return
    if (supportStaffList.value.length === 0) {
      const isCurrent = latest.take()
      const contacts = await attempt(getContactList())
      if (!isCurrent()) return
      if (!contacts.ok) return showToast(tr('加载客服列表失败'))
      const { userId } = useUserStore()
      supportStaffList.value = contacts.value.rows.filter((one) => one && !isSameId(one.userId, userId))
    }
    if (supportStaffList.value.length === 0) return showToast(tr('暂无可转接客服'))
    transferKeyword.value = ''
    showTransferPopup.value = true
  }

  /** Whether a transfer went through whose answer was lost: its sender may no longer read the chat. */
  async function hasLeft() {
    const look = isUnsettled && (await attempt(getConversationMessages(chatId, undefined, 1, quietly)))
    return look && !look.ok && !isTemporary(look.error)
  }

  const confirmSupportTransfer = ({ userId }: ImContact) =>
    run(async () => {
      if (!guard('message.support.transfer') || !userId) return
      const transferred = await attempt(transferSupportConversation(chatId, userId))
      isUnsettled ||= !transferred.ok && isUnanswered(transferred.error)
      if (!transferred.ok && !(await hasLeft())) return tellFailure(transferred, tr('转接失败'))
      showTransferPopup.value = false
      showToast(tr('转接成功'), { icon: 'success' })
      leaveLater(500, tab.navigateBack)
    })

  return reactive({
    showTransferPopup,
    transferKeyword,
    transferringSupport,
    filteredSupportStaffList: computed(() =>
      filterSupportStaff(supportStaffList.value, transferKeyword.value),
    ),
    showSupportTransferPicker,
    confirmSupportTransfer,
  })
}

export type SupportTransfer = ReturnType<typeof useSupportTransfer>
