import { computed, shallowRef } from 'vue'
import {
  getAssignedDriverJoinStatus,
  getOrderConversationEntry,
  joinAssignedDriverOrderConversation,
} from '@/api/im/orderConversation'
import { useBusy } from '@/composables/useBusy'
import { useIsOpen } from '@/composables/useIsOpen'
import { useLatest } from '@/composables/useLatest'
import { showToast } from '@/platform/feedback'
import type { OrderConversationEntry } from '@/domain/order/conversation'
import { tr } from '@/locales'
import { buildRoute } from '@/platform/pages'
import { attempt, tellFailure } from '@/utils/attempt'
import { can, guard } from '@/utils/permission'
import { orIfRefused, type CallOptions } from '@/utils/request'
import { tab } from '@/utils/tab'

const CHAT = 'message.chat'

/** The plain lookup only answers with a conversation that the user is in, and offers no joining. */
async function lookUpEntry(orderId: string, options?: CallOptions): Promise<OrderConversationEntry | null> {
  const { data } = await orIfRefused(getOrderConversationEntry(orderId, options), { data: null })
  return data?.conversationId ? { ...data, isMember: true, canJoin: false } : null
}

/** The way into an order's group chat. With `joinAware`, the order's driver may join it first. */
export function useOrderConversation(
  orderNumber: () => string | null | undefined,
  { joinAware = false } = {},
) {
  const status = shallowRef<OrderConversationEntry | null>(null)
  let lookedUp: string | undefined
  const latest = useLatest()
  const isOpen = useIsOpen()
  const { busy: joiningOrderConversation, run } = useBusy()

  const getResolvedOrderId = () => (orderNumber() ?? '').trim()
  const entry = computed(() => (status.value?.isMember && status.value.conversationId ? status.value : null))
  const canOpenOrderConversation = computed(() => can(CHAT) && entry.value !== null)
  const canJoinOrderConversation = computed(() => can(CHAT) && Boolean(status.value?.canJoin))

  /** Whether somebody may join, the plain lookup cannot tell, so what was known of that stays. */
  const lookUpJoinStatus = (orderId: string, options?: CallOptions) =>
    getAssignedDriverJoinStatus(orderId, options).then(
      ({ data }) => data,
      async () => (await lookUpEntry(orderId, options)) ?? (status.value?.isMember ? null : status.value),
    )

  async function lookUp(orderId: string, options?: CallOptions) {
    if (!orderId) return null
    if (!joinAware) return lookUpEntry(orderId, options)
    return can(CHAT) ? lookUpJoinStatus(orderId, options) : null
  }

  /** A lookup that fails leaves the way that was there, unless that led to another order's chat. */
  function loadOrderConversationEntry(options?: CallOptions) {
    const orderId = getResolvedOrderId()
    if (orderId !== lookedUp) status.value = null
    lookedUp = orderId
    return latest.run(lookUp(orderId, options), (answer) => (status.value = answer))
  }

  function openOrderConversation() {
    if (!guard(CHAT) || !entry.value) return
    const { conversationId: chatId, conversationName } = entry.value
    const query = { chatId, name: conversationName ?? '', type: 'group', orderId: getResolvedOrderId() }
    void tab.navigateTo(buildRoute('/pages/message/chat', query))
  }

  async function joinOrderConversation() {
    if (!guard(CHAT) || !canJoinOrderConversation.value) return
    const orderId = getResolvedOrderId()
    if (!orderId) return showToast(tr('订单号缺失'))
    await run(async () => {
      const joined = await attempt(joinAssignedDriverOrderConversation(orderId))
      if (!joined.ok) return tellFailure(joined, tr('加入群聊失败'))
      status.value = joined.value.data
      showToast(status.value?.alreadyMember ? tr('已在群聊中') : tr('已加入群聊'))
      if (isOpen()) openOrderConversation()
    })
  }

  return {
    canOpenOrderConversation,
    canJoinOrderConversation,
    joiningOrderConversation,
    loadOrderConversationEntry,
    openOrderConversation,
    joinOrderConversation,
  }
}
