/*
 * Creates group chats and changes their name, tag, members, roles and owner. Routes that need a
 * power ask for it by name, and the powers are worked out anew on each call from the caller's seat
 * and role, so a change of role counts from the next request. Joining, leaving and expulsion
 * change the member list first and then announce it to the group. The order and person lookups
 * used here refuse by throwing, which ends the request before the change that depends on them.
 */
import type { Api, Call } from '../core/api.ts'
import type { Tenant } from '../core/collection.ts'
import { ok, refuse } from '../core/reply.ts'
import { holds } from '../core/roles.ts'
import { requireOrder } from '../orders/lifecycle.ts'
import { CHAT, seatIn } from './access.ts'
import { rowFor } from './conversationRoutes.ts'
import { announce } from './delivery.ts'
import { customerIdByName, findPerson, isStaff, nameOf, requirePerson } from './people.ts'
import {
  findMember,
  GROUP,
  groupTags,
  newConversation,
  newMember,
  Role,
  type Conversation,
} from './records.ts'
import { conversations, messagesOf, seatOf } from './tables.ts'

const CREATE = 'system:message:group:create'
const LONGEST_NAME = 50

/**
 * Owner powers include administrator powers, but not the reverse: a group administrator gets
 * canEditName true and canManageAdmins false. A system administrator has owner powers in a group
 * whatever their role there.
 */
function powersIn({ tenant, user }: Call, conversationId: unknown) {
  const { conversation, member } = seatOf(tenant, user.id, conversationId)
  const isGroup = conversation.type === GROUP
  const isSystemAdmin = holds(user, '*:*:*')
  const hasOwnerPowers = isGroup && (isSystemAdmin || member.role === Role.owner)
  const hasAdminPowers = hasOwnerPowers || member.role === Role.admin
  // The isOwner, isAdmin and role fields report the stored role, not the powers. A system
  // administrator who sits in the group as a plain member has isOwner false and canTransferOwner
  // true.
  return {
    // Every member needs the page, to mute or leave the group.
    hasPermission: isGroup,
    isSystemAdmin,
    isOwner: member.role === Role.owner,
    isAdmin: member.role === Role.admin,
    role: member.role,
    canEditName: hasAdminPowers,
    canManageMembers: hasAdminPowers,
    canInviteMembers: hasAdminPowers,
    canManageAdmins: hasOwnerPowers,
    canTransferOwner: hasOwnerPowers,
  }
}

/** The group of the path, when the caller has that power in it. */
function requirePower(call: Call, power: keyof ReturnType<typeof powersIn>): Conversation {
  if (!powersIn(call, call.params.id)[power]) refuse('您没有权限管理该群聊')
  return seatIn(call).conversation
}

/** The member whom the path names, who must be one of the staff and not the owner. */
function targetMember({ tenant, params }: Call, group: Conversation) {
  // Absence is tested first, so the second refusal speaks only of people who are in the group.
  const member = findMember(group, params.userId) ?? refuse('该用户不在群内')
  if (member.role === Role.owner || !isStaff(tenant, member.userId)) refuse('不能对该成员执行此操作')
  return member
}

/**
 * Anything but a string counts as empty and is refused. The length is taken after trimming, so "
 * G " becomes "G" and the stored name has 1 to 50 characters.
 */
function readName({ conversationName }: Call['body']) {
  const name = typeof conversationName === 'string' ? conversationName.trim() : ''
  return name && name.length <= LONGEST_NAME ? name : refuse('群名称不正确')
}

/**
 * Every id must belong to a known person, and the first unknown one refuses the whole list. The
 * results are numeric ids, even when the request sent strings.
 */
const readUserIds = (tenant: Tenant, ids: unknown) =>
  Array.isArray(ids) && ids.length > 0
    ? ids.map((id) => requirePerson(tenant, id).userId)
    : refuse('请选择群成员')

/** The new member can read the earlier messages, but they do not count as unread. */
export function addMember(tenant: Tenant, conversation: Conversation, userId: number) {
  // Reading is marked up to the last message present at this moment, or 0 in an empty
  // conversation.
  conversation.members.push(
    newMember(userId, { readUpTo: messagesOf(tenant, conversation.id).at(-1)?.id ?? 0 }),
  )
}

function leave(call: Call) {
  const { conversation: group, member } = seatIn(call)
  if (group.type !== GROUP) refuse('只能退出群聊')
  // Compares member objects, not ids, so it relies on seatIn returning the very object held in the
  // list.
  group.members = group.members.filter((other) => other !== member)
  // Chosen after the removal, so an owner cannot succeed themselves. The first remaining member of
  // staff takes over; customers are passed over, and a group with no staff left gets no new owner.
  const newOwner = group.members.find(({ userId }) => isStaff(call.tenant, userId))
  if (newOwner && member.role === Role.owner) newOwner.role = Role.owner
  announce(call.tenant, group, `${call.user.nickname}退出了群聊`, 'group_member_left')
}

function expel(call: Call) {
  const group = requirePower(call, 'canManageMembers')
  const member = targetMember(call, group)
  // Expelling an administrator takes owner powers, so one administrator cannot remove another. The
  // check comes before the list is touched.
  if (member.role === Role.admin) requirePower(call, 'canManageAdmins')
  group.members = group.members.filter((other) => other !== member)
  const text = `${call.user.nickname}将${nameOf(call.tenant, member.userId)}移出了群聊`
  announce(call.tenant, group, text, 'group_member_removed')
}

export function groupRoutes(api: Api) {
  const path = '/im/conversations/:id'

  api.get('/im/group-tags/options', CHAT, () => ok(groupTags))

  api.get('/im/permission/group-manage', CHAT, (call) => {
    // Without a conversation id the question is whether the caller may create groups at all, and
    // only hasPermission is answered.
    const { conversationId } = call.query
    return ok(conversationId ? powersIn(call, conversationId) : { hasPermission: holds(call.user, CREATE) })
  })

  api.post('/im/conversations/group', CREATE, (call) => {
    const { tenant, user, body } = call
    const order = body.orderId ? requireOrder(tenant, body.orderId) : undefined
    const table = conversations(tenant)
    // An order has at most one group, which lets the order routes find a group by order number
    // alone.
    if (order && table.rows.some(({ orderId }) => orderId === order.orderId)) refuse('该订单已有群聊')
    const customer = order && customerIdByName(order.customerName)
    // The caller comes first, then the chosen people, then the order's customer. A customer name
    // that matches nobody yields null and adds no one.
    const userIds = [user.id, ...readUserIds(tenant, body.memberIds), ...(customer ? [customer] : [])]
    // Members and name are both checked before the insert below, so a refusal leaves no half-made
    // group behind.
    const fields = { name: readName(body), orderId: order?.orderId ?? '' }
    return ok(rowFor(call, table.insert(newConversation(GROUP, userIds, fields))))
  })

  api.put(`${path}/name`, CHAT, (call) => {
    requirePower(call, 'canEditName').name = readName(call.body)
    return ok()
  })

  api.put(`${path}/customer-tag`, CHAT, (call) => {
    const { customerTag } = call.body
    // An explicit null clears the tag, while an unknown id is refused, as is a request that leaves
    // the tag out.
    const tag =
      customerTag === null ? null : (groupTags.find(({ id }) => id === customerTag) ?? refuse('群标签不存在'))
    requirePower(call, 'canEditName').customerTag = tag && tag.id
    return ok()
  })

  api.get(`${path}/members`, CHAT, (call) =>
    ok(
      seatIn(call).conversation.members.map(({ userId, role }) => ({
        ...findPerson(call.tenant, userId),
        role,
      })),
    ),
  )

  api.post(`${path}/members`, CHAT, (call) => {
    const { tenant, user, body } = call
    const group = requirePower(call, 'canInviteMembers')
    // The whole list is validated before the first person is added.
    for (const userId of readUserIds(tenant, body.userIds)) {
      // Skips people already in the group without an error or a notice. It also covers an id given
      // twice, because the first round has already added that member.
      if (findMember(group, userId)) continue
      addMember(tenant, group, userId)
      announce(
        tenant,
        group,
        `${user.nickname}邀请${nameOf(tenant, userId)}加入了群聊`,
        'group_member_invited',
      )
    }
    return ok()
  })

  api.delete(`${path}/members/:userId`, CHAT, (call) => {
    // Naming oneself means leaving, which needs no power over the group; naming anyone else needs
    // the right to manage members.
    if (Number(call.params.userId) === call.user.id) leave(call)
    else expel(call)
    return ok()
  })

  api.put(`${path}/members/:userId/role`, CHAT, (call) => {
    // Ownership cannot be given here, as it must pass through the transfer route that also demotes
    // the old owner. The comparison is strict, so the string "1" is refused.
    const role =
      [Role.member, Role.admin].find((known) => known === call.body.role) ?? refuse('请求参数不正确')
    targetMember(call, requirePower(call, 'canManageAdmins')).role = role
    return ok()
  })

  api.put(`${path}/owner/:userId`, CHAT, (call) => {
    const group = requirePower(call, 'canTransferOwner')
    const newOwner = targetMember(call, group)
    // Demote first, promote second: in the opposite order this loop would demote the new owner too
    // and leave the group without one. The old owner stays on as an administrator.
    for (const member of group.members) if (member.role === Role.owner) member.role = Role.admin
    newOwner.role = Role.owner
    return ok()
  })
}
