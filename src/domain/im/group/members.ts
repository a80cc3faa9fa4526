/*
 * Answers questions about a group's people: their role and kind, the words for both, their order,
 * and who may still be invited. The wording, sorting and rights all read roles through roleOf and
 * kinds through typeOf, so a missing or textual value is treated alike everywhere.
 */
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { holdsKeyword } from '../keyword'
import {
  MemberType,
  personName,
  Role,
  type GroupManagePermission,
  type ImContact,
  type ImMember,
} from '../people'
import { isSameId, numberOf } from '../wire'

export const roleOf = (holder: { role?: unknown }) => numberOf(holder.role)

/**
 * Type 0 or none counts as staff, so a row without the field keeps its member actions.
 */
const typeOf = (member: Pick<ImMember, 'memberType'>) => numberOf(member.memberType) || MemberType.staff

export const isStaffMember = (member: ImMember) => typeOf(member) === MemberType.staff

/** The line under a member's name. */
export const memberNote = (member: Pick<ImMember, 'deptName' | 'memberType'>) =>
  member.deptName || (typeOf(member) === MemberType.customer ? tr('客户') : tr('员工'))

export const hasCustomerMember = (members: readonly ImMember[]) =>
  members.some((member) => typeOf(member) === MemberType.customer)

export const isUserInGroup = (members: readonly ImMember[], userId: Id) =>
  members.some((member) => isSameId(member.userId, userId))

/** The owner, the administrators, then the rest; each by name. */
export const sortMembers = (members: readonly ImMember[]) =>
  [...members].sort(
    (one, other) => roleOf(other) - roleOf(one) || personName(one).localeCompare(personName(other)),
  )

export function getMemberRoleText(member: ImMember) {
  if (roleOf(member) === Role.owner) return tr('群主')
  return roleOf(member) === Role.admin ? tr('管理员') : tr('成员')
}

/**
 * The group role wins over isSystemAdmin: an owner who is also a system administrator reads as
 * owner.
 */
export function getMyGroupRoleText(record: Partial<GroupManagePermission>) {
  if (roleOf(record) === Role.owner) return tr('群主')
  if (roleOf(record) === Role.admin) return tr('群管理员')
  return record.isSystemAdmin ? tr('系统管理员') : tr('群成员')
}

interface Invitation {
  members: readonly ImMember[]
  myUserId: Id
  keyword: string
}

/**
 * Ids are compared with isSameId because either side may hold text or a number. A blank keyword
 * filters nobody out.
 */
export function inviteCandidates(staff: readonly ImContact[], { members, myUserId, keyword }: Invitation) {
  return staff.filter(
    ({ userId, nickName, userName, phonenumber, deptName }) =>
      !isSameId(userId, myUserId) &&
      !isUserInGroup(members, userId) &&
      holdsKeyword([nickName, userName, phonenumber, deptName], keyword.trim()),
  )
}
