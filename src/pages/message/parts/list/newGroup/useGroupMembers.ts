import { ref, shallowRef, watch } from 'vue'
import { getContactList } from '@/api/im/groups'
import type { OrderVerification } from '@/api/im/orderConversation'
import { toggled } from '@/components/controls'
import { useLatest } from '@/composables/useLatest'
import { personName, type ImContact } from '@/domain/im/people'
import { idOf, isSameId, textOf } from '@/domain/im/wire'
import type { Id } from '@/domain/values'
import { spaced, tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { useUserStore } from '@/store'
import { attempt } from '@/utils/attempt'
import { errorText } from '@/utils/request'

/** Who is in a new group: the staff whom the user picks, and the customer of its verified order. */
export function useGroupMembers(verifiedOrder: () => OrderVerification | null) {
  const user = useUserStore()
  const latest = useLatest()
  const staff = shallowRef<ImContact[]>([])
  const loadingStaff = ref(false)
  const staffFailed = ref(false)
  /** In the order they were added. */
  const memberIds = ref<Id[]>([])

  const customerId = () => idOf(verifiedOrder()?.customerId)
  const isCustomer = (id: Id) => isSameId(id, customerId())
  const isGroupMemberSelected = (id: Id) => memberIds.value.some((member) => isSameId(member, id))

  watch(customerId, (customer, former) => {
    memberIds.value = memberIds.value.filter((id) => !isSameId(id, former))
    if (customer && !isGroupMemberSelected(customer)) memberIds.value.push(customer)
  })

  function toggleSelectGroupMember(id: Id) {
    if (!isCustomer(id)) memberIds.value = toggled(memberIds.value, id)
  }

  function getCreateGroupMemberName(id: Id) {
    const colleague = staff.value.find(({ userId }) => isSameId(userId, id))
    if (!colleague && isCustomer(id)) return textOf(verifiedOrder()?.customerName) || spaced(tr('客户'), id)
    return personName(colleague) || spaced(tr('用户'), id)
  }

  async function loadCreateGroupUsers() {
    const isCurrent = latest.take()
    loadingStaff.value = true
    const reply = await attempt(getContactList())
    if (!isCurrent()) return
    loadingStaff.value = false
    staffFailed.value = !reply.ok
    staff.value = reply.value?.rows.filter(({ userId }) => !isSameId(userId, user.userId)) ?? []
    if (reply.ok) return
    console.error('[im] staff could not be loaded', errorText(reply.error))
    showToast(tr('加载员工失败'))
  }

  return {
    staff,
    loadingStaff,
    staffFailed,
    memberIds,
    isCustomer,
    isGroupMemberSelected,
    toggleSelectGroupMember,
    getCreateGroupMemberName,
    loadCreateGroupUsers,
  }
}
