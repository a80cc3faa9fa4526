/*
 * Tells staff whether they belong to an order's group chat and lets an assigned driver join it.
 * The routes read their answer from joinStatus, which combines the conversation with the order's
 * two drivers. Only the join route changes anything, by adding to the member list.
 */
import type { Api, Call } from '../core/api.ts'
import { defineCollection } from '../core/collection.ts'
import { ok, refuse } from '../core/reply.ts'
import { demoAccounts } from '../core/staff.ts'
import { findOrder } from './lifecycle.ts'
import { orderNumber } from './seed.ts'

interface OrderConversation {
  id: number
  orderId: string
  memberIds: number[]
}

const { admin, manager, driver } = demoAccounts

/** The driver of order 1 has yet to join its group chat; that of order 3 is in it. */
const orderConversations = defineCollection<OrderConversation>('orderConversations', () => [
  { orderId: orderNumber(1), memberIds: [admin.id, manager.id] },
  { orderId: orderNumber(3), memberIds: [admin.id, manager.id, driver.id] },
])

const conversationOf = ({ tenant, params }: Call) =>
  orderConversations(tenant).rows.find(({ orderId }) => orderId === params.orderNo)

function joinStatus(call: Call) {
  const conversation = conversationOf(call)
  const order = findOrder(call.tenant, call.params.orderNo)
  // Without a conversation or an order nobody may join, and no conversation fields are given.
  if (!conversation || !order) return { isMember: false, canJoin: false }
  const isMember = conversation.memberIds.includes(call.user.id)
  return {
    conversationId: conversation.id,
    conversationName: `${order.orderId} ${order.customerName}`,
    isMember,
    canJoin: !isMember && [order.userId, order.returnUserId].includes(call.user.id),
  }
}

export function orderConversationRoutes(api: Api) {
  const path = '/im/conversations/order/:orderNo'
  const access = 'system:message:query'

  api.get(`${path}/driver-join-status`, access, (call) => ok(joinStatus(call)))

  api.get(`${path}/entry`, access, (call) => {
    const { isMember, conversationId, conversationName } = joinStatus(call)
    return ok(isMember ? { conversationId, conversationName } : null)
  })

  api.post(`${path}/join-assigned-driver`, access, (call) => {
    // Read before the push, since alreadyMember reports the state on arrival.
    const { isMember, canJoin } = joinStatus(call)
    if (!isMember && !canJoin) refuse('只有订单的担当司机可以加入群聊')
    // Pushes into the stored list, so the second joinStatus sees it: a first join answers isMember
    // true and alreadyMember false, a repeat answers true for both and adds nothing.
    if (canJoin) conversationOf(call)?.memberIds.push(call.user.id)
    return ok({ ...joinStatus(call), alreadyMember: isMember })
  })
}
