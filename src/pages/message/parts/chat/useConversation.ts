/*
 * Holds the identity and details of one chat for the page's other composables. Name, type and
 * order id start from the route's query, the store's entry then overrides name and type during
 * setup, and `loadConversationDetail` later does the same with the server's answer. Members and
 * group permissions are loaded separately, when a caller asks for them.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { checkGroupManagePermission, getConversation, getConversationMembers } from '@/api/im'
import { useLatest } from '@/composables/useLatest'
import { stripBracketedAgentLabel, toChatType } from '@/domain/im/chat/chatTitle'
import type { ImOrderInfo } from '@/domain/im/conversation'
import { withOwnAvatar, type GroupManagePermission, type ImMember } from '@/domain/im/people'
import { numericIdOf, textOf } from '@/domain/im/wire'
import { isRecord } from '@/domain/values'
import { usePage } from '@/platform/pages'
import { useImStore } from '@/store/modules/im'
import { useUserStore } from '@/store/modules/user'

/** Which conversation this is: first as the route and the store tell it, then as the server does. */
export function useConversation() {
  const { query } = usePage()
  const user = useUserStore()

  // Zero stands for a route without a usable id; `useHistory` and `useChatStart` test for it and
  // then load nothing.
  const chatId = numericIdOf(query.chatId) ?? 0
  const chatName = ref(stripBracketedAgentLabel(query.name || query.conversationName || ''))
  const chatType = ref(toChatType(query.type || query.chatType || query.conversationType || ''))
  const chatOrderId = ref(query.orderId ?? '')
  const orderInfo = shallowRef<ImOrderInfo | null>(null)
  const conversationMembers = shallowRef<ImMember[]>([])
  /** What is missing is not granted. */
  const groupManagePermission = shallowRef<Partial<GroupManagePermission>>({})
  const isGroup = computed(() => chatType.value === 'group')

  // Empty fields leave the earlier value alone, so a partial answer can't blank the title or turn
  // a group into another type.
  function applyConversationDetail(detail: Record<string, unknown>) {
    const name = stripBracketedAgentLabel(textOf(detail.conversationName) || textOf(detail.name))
    const type = textOf(detail.conversationType) || textOf(detail.type)
    if (name) chatName.value = name
    if (type) chatType.value = toChatType(type)
  }
  applyConversationDetail(useImStore().findConversation(chatId) ?? {})

  // One guard for each request, so that a reload of the members does not discard a detail still on
  // its way.
  const [detailLoad, membersLoad, permissionLoad] = [useLatest(), useLatest(), useLatest()]

  const loadConversationDetail = () =>
    detailLoad.run(getConversation(chatId), ({ data }) => {
      if (!isRecord(data)) return
      applyConversationDetail(data)
      // An answer without an order id keeps the one from the route, on which
      // `isSupportConversation` depends.
      chatOrderId.value = textOf(data.orderId) || chatOrderId.value
      if (isRecord(data.orderInfo)) orderInfo.value = data.orderInfo
    })

  const loadConversationMembers = () =>
    membersLoad.run(getConversationMembers(chatId), ({ rows }) => {
      conversationMembers.value = withOwnAvatar(rows, user)
    })

  const loadGroupManagePermission = () =>
    permissionLoad.run(checkGroupManagePermission(chatId), ({ data }) => {
      // No data becomes an empty object, so a test such as `isSystemAdmin === true` fails instead
      // of throwing.
      groupManagePermission.value = data ?? {}
    })

  // The refs are unwrapped here, so callers read `conversation.isGroup` without `.value`.
  // Destructuring is fine for `chatId`, which is constant, but would freeze `chatName` or
  // `isGroup` at their current value.
  return reactive({
    chatId,
    chatName,
    isGroup,
    isSupportConversation: computed(() => !isGroup.value && chatOrderId.value.startsWith('SUPPORT:')),
    orderInfo,
    conversationMembers,
    groupManagePermission,
    loadConversationDetail,
    loadConversationMembers,
    loadGroupManagePermission,
  })
}

export type Conversation = ReturnType<typeof useConversation>
