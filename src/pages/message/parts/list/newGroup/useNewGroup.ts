import { ref, watch } from 'vue'
import { createGroupConversationWithOrder } from '@/api/im/groups'
import { defineContext } from '@/composables/defineContext'
import { useBusy } from '@/composables/useBusy'
import { useDelay } from '@/composables/useDelay'
import { useFirstFailure } from '@/composables/useFirstFailure'
import { buildGroupNameByOrderId, newGroupChecks, type NewGroup } from '@/domain/im/list/newGroup'
import { textOf } from '@/domain/im/wire'
import { tr } from '@/locales'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import { usePage, whenNavigationsSettle } from '@/platform/pages'
import { useUserStore } from '@/store'
import { attempt, tellFailure } from '@/utils/attempt'
import { isUnanswered } from '@/utils/request'
import { goChat } from '../rowActions'
import { useGroupMembers } from './useGroupMembers'
import { useGroupOrder } from './useGroupOrder'
import { useGroupPermission } from './useGroupPermission'

const OPEN_DELAY_MS = 150

export const [provideNewGroup, useNewGroup] = defineContext('conversation list', () => {
  const user = useUserStore()
  const { isVisible } = usePage()
  const after = useDelay()
  const findFailure = useFirstFailure()
  const { busy: creatingGroup, run } = useBusy()
  const { hasGroupManagePermission, canCreateGroup, guardCreation } = useGroupPermission()
  const groupOrder = useGroupOrder()
  const { order } = groupOrder
  const members = useGroupMembers(() => order.verified)
  const createGroupDialogVisible = ref(false)
  const newGroupName = ref('')

  watch(hasGroupManagePermission, (isAllowed) => (createGroupDialogVisible.value &&= isAllowed))
  // Also after a creation without an answer, whose group is looked for in the list.
  watch(createGroupDialogVisible, (isOpen) => !isOpen && bus.emit('im:conversation-list-refresh'))
  watch(
    () => order.verified,
    (verified) => {
      if (verified) newGroupName.value = buildGroupNameByOrderId(order.number)
    },
  )

  async function showCreateGroup() {
    if (!guardCreation()) return
    createGroupDialogVisible.value = true
    newGroupName.value = ''
    members.memberIds.value = []
    groupOrder.clearOrderVerify()
    await members.staff.retry()
  }

  async function create({ name, memberIds, orderId }: NewGroup) {
    const reply = await attempt(createGroupConversationWithOrder(name, memberIds, orderId || null))
    if (!reply.ok && !isUnanswered(reply.error)) return tellFailure(reply, tr('创建群聊失败'))
    // The group may be there, and a second one would take in the order's customer too.
    if (!reply.ok) return tellFailure(reply, tr('未收到答复，可能已创建，请先查看列表'), 'all')
    const { conversationId: id, conversationName } = reply.value.data ?? {}
    if (!id) return showToast(tr('创建群聊失败'))
    createGroupDialogVisible.value = false
    showToast(tr('群聊创建成功'), { icon: 'success' })
    const chat = { id, name: textOf(conversationName) || name, orderId }
    after(OPEN_DELAY_MS, async () => {
      await whenNavigationsSettle()
      // Opened over another chat, it would take what the user is about to type there.
      if (isVisible.value)
        goChat({ ...chat, type: 'group', members: [...memberIds, user.userId].filter(Boolean) })
    })
  }

  const groupAsTyped = (): NewGroup => ({
    name: newGroupName.value.trim(),
    memberIds: members.memberIds.value,
    orderId: order.number.trim(),
    orderVerified: order.verified !== null,
  })

  async function confirmCreateGroup() {
    if (!guardCreation()) return
    const failure = findFailure(newGroupChecks, groupAsTyped)
    if (failure) showToast(failure.text)
    else await run(() => create(groupAsTyped()))
  }

  return {
    ...groupOrder,
    ...members,
    canCreateGroup,
    createGroupDialogVisible,
    newGroupName,
    creatingGroup,
    showCreateGroup,
    confirmCreateGroup,
  }
})
