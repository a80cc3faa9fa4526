import { computed, shallowRef } from 'vue'
import { checkGroupManagePermission, getContactList, getConversationMembers } from '@/api/im'
import { useLatest } from '@/composables/useLatest'
import { hasArrived, useLookup } from '@/composables/useLookup'
import { hasCustomerMember, isUserInGroup, sortMembers } from '@/domain/im/group/members'
import { groupCapabilities } from '@/domain/im/group/rights'
import { withOwnAvatar, type GroupManagePermission } from '@/domain/im/people'
import { spaced, tr } from '@/locales'
import { useUserStore } from '@/store'
import { attempt, tellFailure } from '@/utils/attempt'
import { can } from '@/utils/permission'

export const MANAGE_GROUP = 'message.group.manage'

/** Who is in the group, who could be invited, and what the user may do there. */
export function useGroupPeople(chatId: string) {
  const user = useUserStore()
  const permissionLoad = useLatest()
  const members = useLookup(
    async () => ({ rows: sortMembers(withOwnAvatar((await getConversationMembers(chatId)).rows, user)) }),
    { enabled: false, onFailure: (failure) => tellFailure(failure, tr('加载群成员失败'), 'network') },
  )
  members.state = 'loading'
  const colleagues = useLookup(async () => ({ rows: withOwnAvatar((await getContactList()).rows, user) }), {
    enabled: false,
    onFailure: (failure) => tellFailure(failure, tr('加载员工列表失败'), 'network'),
  })
  /** What is missing is not granted. */
  const groupManagePermission = shallowRef<Partial<GroupManagePermission>>({})
  const may = computed(() => groupCapabilities(groupManagePermission.value, can(MANAGE_GROUP)))
  const isCustomerGroup = computed(() => hasCustomerMember(members.rows))

  async function loadGroupManagePermission() {
    const isCurrent = permissionLoad.take()
    const reply = await attempt(checkGroupManagePermission(chatId))
    if (isCurrent()) groupManagePermission.value = reply.value?.data ?? {}
  }

  return {
    myUserId: computed(() => user.userId),
    members,
    /** With its unit; nothing until they have arrived. */
    memberCount: (unit: string) =>
      members.rows.length || hasArrived(members) ? spaced(members.rows.length, unit) : null,
    colleagues,
    groupManagePermission,
    may,
    isCustomerGroup,
    canShowCustomerTagSetting: computed(() => may.value.canUseGroupManage && isCustomerGroup.value),
    canLeaveGroup: computed(() => isUserInGroup(members.rows, user.userId)),
    loadGroupManagePermission,
  }
}
