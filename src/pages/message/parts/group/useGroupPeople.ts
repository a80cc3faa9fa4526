import { computed, ref, shallowRef } from 'vue'
import { checkGroupManagePermission, getContactList, getConversationMembers } from '@/api/im'
import { useBusy } from '@/composables/useBusy'
import { useLatest } from '@/composables/useLatest'
import { hasCustomerMember, isUserInGroup, sortMembers } from '@/domain/im/group/members'
import { groupCapabilities } from '@/domain/im/group/rights'
import { withOwnAvatar, type GroupManagePermission, type ImContact, type ImMember } from '@/domain/im/people'
import { tr } from '@/locales'
import { useUserStore } from '@/store'
import { attempt, tellFailure } from '@/utils/attempt'
import { can } from '@/utils/permission'

export const MANAGE_GROUP = 'message.group.manage'

/** Who is in the group, who could be invited, and what the user may do there. */
export function useGroupPeople(chatId: string) {
  const user = useUserStore()
  const [membersLoad, permissionLoad, usersLoad] = [useLatest(), useLatest(), useLatest()]
  const { busy: loadingUsers, run: runAlone } = useBusy()
  const currentMembers = shallowRef<ImMember[]>([])
  const membersFailed = ref(false)
  const allUsers = shallowRef<ImContact[]>([])
  /** What is missing is not granted. */
  const groupManagePermission = shallowRef<Partial<GroupManagePermission>>({})
  const may = computed(() => groupCapabilities(groupManagePermission.value, can(MANAGE_GROUP)))
  const isCustomerGroup = computed(() => hasCustomerMember(currentMembers.value))

  async function loadConversationMembers() {
    const isCurrent = membersLoad.take()
    membersFailed.value = false
    const reply = await attempt(getConversationMembers(chatId))
    if (!isCurrent()) return
    membersFailed.value = !reply.ok
    if (reply.ok) currentMembers.value = sortMembers(withOwnAvatar(reply.value.rows, user))
    else tellFailure(reply, tr('加载群成员失败'), 'network')
  }

  async function loadGroupManagePermission() {
    const isCurrent = permissionLoad.take()
    const reply = await attempt(checkGroupManagePermission(chatId))
    if (isCurrent()) groupManagePermission.value = reply.value?.data ?? {}
  }

  const loadUserList = () =>
    runAlone(async () => {
      const isCurrent = usersLoad.take()
      const reply = await attempt(getContactList())
      if (!isCurrent()) return
      allUsers.value = withOwnAvatar(reply.value?.rows ?? [], user)
      if (!reply.ok) tellFailure(reply, tr('加载员工列表失败'), 'network')
    })

  return {
    myUserId: computed(() => user.userId),
    currentMembers,
    membersFailed,
    /** Every group has members, so with none they have not arrived. */
    memberCount: computed(() => currentMembers.value.length || undefined),
    allUsers,
    loadingUsers,
    groupManagePermission,
    may,
    isCustomerGroup,
    canShowCustomerTagSetting: computed(() => may.value.canUseGroupManage && isCustomerGroup.value),
    canLeaveGroup: computed(() => isUserInGroup(currentMembers.value, user.userId)),
    loadConversationMembers,
    loadGroupManagePermission,
    loadUserList,
  }
}
