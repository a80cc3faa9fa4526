import { reactive, ref, shallowRef, watch } from 'vue'
import { listOrder } from '@/api/order'
import { useLatest } from '@/composables/useLatest'
import type { ImOrderCard } from '@/domain/im/message'
import { toOrderCard } from '@/domain/im/chat/orderCard'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { useImStore } from '@/store/modules/im'
import { attempt } from '@/utils/attempt'
import { guard } from '@/utils/permission'
import { orIfRefused } from '@/utils/request'
import type { Chat } from '../context'

/** Finds an order by its number and sends its card. */
export function useOrderCard({ conversation, composer, scroll }: Chat) {
  const im = useImStore()
  const latest = useLatest()
  const orderDialogVisible = ref(false)
  const orderSearchId = ref('')
  const orderResult = shallowRef<ImOrderCard | null>(null)
  const orderSearching = ref(false)
  const orderSearched = ref(false)

  function dropResult() {
    latest.cancel()
    orderResult.value = null
    orderSearching.value = orderSearched.value = false
  }
  // The card on offer is always that of the number in the field.
  watch(orderSearchId, dropResult, { flush: 'sync' })

  function sendOrder() {
    if (!guard('message.orderSend')) return
    composer.closeAccessoryPanels()
    orderSearchId.value = ''
    orderDialogVisible.value = true
  }

  async function searchOrder() {
    const orderId = orderSearchId.value.trim()
    if (!orderId) return showToast(tr('请输入订单号'))
    dropResult()
    const isCurrent = latest.take()
    orderSearching.value = true
    const found = await attempt(orIfRefused(listOrder({ orderId, pageNum: 1, pageSize: 1 }), null))
    if (!isCurrent()) return
    const order = found.value?.rows[0]
    orderResult.value = order ? toOrderCard(order) : null
    // A failed search, of which the user has been told, finds nothing out.
    orderSearched.value = found.ok
    orderSearching.value = false
  }

  async function confirmSendOrder() {
    // The sheet stays mounted while it slides away, and must not send a second time.
    if (!orderDialogVisible.value || !guard('message.orderSend')) return
    if (!orderResult.value) return showToast(tr('请先搜索订单'))
    orderDialogVisible.value = false
    await im.sendOrderMessage({ conversationId: conversation.chatId, orderData: orderResult.value })
    scroll.scrollToSentMessageAfterSend()
  }

  return reactive({
    orderDialogVisible,
    orderSearchId,
    orderResult,
    orderSearching,
    orderSearched,
    sendOrder,
    searchOrder,
    confirmSendOrder,
  })
}
