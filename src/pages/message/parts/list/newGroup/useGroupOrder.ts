import { reactive } from 'vue'
import { verifyOrder, type OrderVerification } from '@/api/im/orderConversation'
import { listAdminOrder } from '@/api/order'
import { useLatest } from '@/composables/useLatest'
import {
  normalizeGroupOrderCandidates,
  SHORTEST_ORDER_SEARCH,
  type OrderCandidate,
} from '@/domain/im/list/newGroup'
import { textOf } from '@/domain/im/wire'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { attempt, tellFailure } from '@/utils/attempt'
import { orIfRefused } from '@/utils/request'

/** The order that a new group is tied to: searched for by part of its number, then verified by the server. */
export function useGroupOrder() {
  const latest = useLatest()
  const order = reactive({
    number: '',
    verifying: false,
    candidates: [] as OrderCandidate[],
    verified: null as OrderVerification | null,
  })

  /** Runs a call with `verifying` set. Gives null when the order was cleared, or another asked for, meanwhile. */
  async function ask<Reply>(call: Promise<Reply>) {
    const isCurrent = latest.take()
    order.verifying = true
    const reply = await attempt(call)
    if (!isCurrent()) return null
    order.verifying = false
    return reply
  }

  async function selectGroupOrderCandidate({ orderId }: OrderCandidate) {
    const reply = await ask(verifyOrder(orderId))
    if (!reply) return
    if (!reply.ok) return tellFailure(reply, tr('订单核验失败'))
    const verified = reply.value.data
    if (!verified) return showToast(tr('订单核验失败'))
    Object.assign(order, { verified, number: textOf(verified.orderId).trim() || orderId, candidates: [] })
    showToast(tr('订单已匹配'), { icon: 'success' })
  }

  async function verifyGroupOrder() {
    const orderId = order.number.trim()
    if (!orderId || order.verifying) return
    if (orderId.length < SHORTEST_ORDER_SEARCH) return showToast(tr('至少输入订单号后5位'))
    order.candidates = []
    const reply = await ask(orIfRefused(listAdminOrder({ orderId, pageNum: 1, pageSize: 10 }), { rows: [] }))
    if (!reply) return
    if (!reply.ok) return tellFailure(reply, tr('订单搜索失败'))
    const [first, ...others] = normalizeGroupOrderCandidates(reply.value.rows)
    if (!first) return showToast(tr('未找到匹配订单'))
    if (others.length === 0) return selectGroupOrderCandidate(first)
    order.candidates = [first, ...others]
    showToast(tr('找到多条订单，请选择'))
  }

  function clearOrderVerify() {
    latest.cancel()
    Object.assign(order, { number: '', verifying: false, candidates: [], verified: null })
  }

  return { order, verifyGroupOrder, selectGroupOrderCandidate, clearOrderVerify }
}
