import { ref, watch } from 'vue'
import { getContactList } from '@/api/im/groups'
import type { OrderVerification } from '@/api/im/orderConversation'
import { useLookup } from '@/composables/useLookup'
import { personName } from '@/domain/im/people'
import { idOf, isSameId, textOf } from '@/domain/im/wire'
import { toggled, type Id } from '@/domain/values'
import { spaced, tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { useUserStore } from '@/store'

/** Who is in a new group: the staff whom the user picks, and the customer of its verified order. */
export function useGroupMembers(verifiedOrder: () => OrderVerification | null) {
  const user = useUserStore()
  const staff = useLookup(fetchColleagues, {
    enabled: false,
    onFailure: () => showToast(tr('加载员工失败')),
  })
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
    const colleague = staff.rows.find(({ userId }) => isSameId(userId, id))
    if (!colleague && isCustomer(id)) return textOf(verifiedOrder()?.customerName) || spaced(tr('客户'), id)
    return personName(colleague) || spaced(tr('用户'), id)
  }

  async function fetchColleagues() {
    const { rows } = await getContactList()
    return { rows: rows.filter(({ userId }) => !isSameId(userId, user.userId)) }
  }

  return {
    staff,
    memberIds,
    isCustomer,
    isGroupMemberSelected,
    toggleSelectGroupMember,
    getCreateGroupMemberName,
  }
}
