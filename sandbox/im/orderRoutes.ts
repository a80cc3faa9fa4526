/*
 * Links orders to their group chats: finds the group of an order, tells whether a driver may join,
 * lets them join, and posts form files to it. The join routes share one status function, so what
 * is offered and what is allowed rest on the same test. The group is found by the order number
 * stored on the conversation.
 */
import type { Api, Call } from '../core/api.ts'
import type { Tenant } from '../core/collection.ts'
import { ok, refuse } from '../core/reply.ts'
import { accidents, changes, fines, pickUps, returns } from '../forms/families.ts'
import { findOrder, requireOrder } from '../orders/lifecycle.ts'
import { CHAT } from './access.ts'
import { rowFor } from './conversationRoutes.ts'
import { deliver } from './delivery.ts'
import { addMember } from './groupRoutes.ts'
import { customerIdByName } from './people.ts'
import { findMember } from './records.ts'
import { conversations } from './tables.ts'

/**
 * A Map answers only for these five names, whereas a plain object would also answer for inherited
 * ones such as "toString".
 */
const pdfForms = new Map(
  Object.entries({ pickup: pickUps, return: returns, change: changes, accident: accidents, fine: fines }),
)

/**
 * The first test keeps groups that have no order from matching an empty order number.
 */
const groupOf = (tenant: Tenant, orderNo: unknown) =>
  conversations(tenant).rows.find(({ orderId }) => orderId && orderId === orderNo)

function joinStatus({ tenant, user, params }: Call) {
  const group = groupOf(tenant, params.orderNo)
  const order = findOrder(tenant, params.orderNo)
  // Without both a group and an order nobody can join, and no conversation id is given.
  if (!group || !order) return { isMember: false, canJoin: false }
  const isMember = Boolean(findMember(group, user.id))
  // Only the order's two assigned users, userId and returnUserId, may join, and only while they
  // are not members yet.
  return {
    conversationId: group.id,
    conversationName: group.name,
    isMember,
    canJoin: !isMember && [order.userId, order.returnUserId].includes(user.id),
  }
}

export function orderConversationRoutes(api: Api) {
  const path = '/im/conversations/order/:orderNo'

  api.get(path, CHAT, (call) => {
    const group = groupOf(call.tenant, call.params.orderNo)
    // When no row can be made for the caller, an existing group is still reported by its bare id;
    // null means that the order has no group.
    return ok(rowFor(call, group) ?? (group ? { conversationId: group.id } : null))
  })

  api.get(`${path}/driver-join-status`, CHAT, (call) => ok(joinStatus(call)))

  api.get(`${path}/entry`, CHAT, (call) => {
    const { isMember, conversationId, conversationName } = joinStatus(call)
    return ok(isMember ? { conversationId, conversationName } : null)
  })

  api.post(`${path}/join-assigned-driver`, CHAT, (call) => {
    const { isMember, canJoin, conversationId } = joinStatus(call)
    // A member passes this check and is not added again, so repeating the request does no harm.
    if (!isMember && !canJoin) refuse('只有订单的担当司机可以加入群聊')
    if (canJoin) addMember(call.tenant, conversations(call.tenant).require(conversationId), call.user.id)
    // The status is worked out again to show the new membership, while alreadyMember keeps the
    // answer from before the join.
    return ok({ ...joinStatus(call), alreadyMember: isMember })
  })

  api.get('/im/order/verify/:orderNo', 'system:message:group:create', ({ tenant, params }) => {
    const { orderId, customerName, phone, email } = requireOrder(tenant, params.orderNo)
    return ok({ orderId, customerId: customerIdByName(customerName), customerName, phone, email })
  })

  api.post('/im/order/form-pdf/send', 'system:message:groupPdf:send', ({ tenant, user, body }) => {
    const { formType, formId, fileUrl: url, fileName, fileSize, fileType } = body
    const family = pdfForms.get(String(formType)) ?? refuse('不支持的表单类型')
    // The group follows from the stored form's order, not from anything the request says about an
    // order.
    const group = groupOf(tenant, family.records(tenant).require(formId).orderId) ?? refuse('该订单没有群聊')
    const content = JSON.stringify({ url, fileName, fileSize, fileType })
    deliver(tenant, group, { fromUserId: user.id, type: 'file', content })
    return ok()
  })
}
