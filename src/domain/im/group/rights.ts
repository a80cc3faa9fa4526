import type { Id } from '@/domain/values'
import { Role, type GroupManagePermission, type ImMember } from '../people'
import { isSameId } from '../wire'
import { isStaffMember, roleOf } from './members'

/** The server grants each capability; none follows from a role. All of them also need the app's right, `mayManage`. */
export function groupCapabilities(record: Partial<GroupManagePermission>, mayManage: boolean) {
  const canUseGroupManage = mayManage && record.hasPermission === true
  const grants = (flag: unknown) => canUseGroupManage && Boolean(flag)
  return {
    canUseGroupManage,
    canEditGroupName: grants(record.canEditName),
    canManageMembers: grants(record.canManageMembers),
    canInviteMembers: grants(record.canInviteMembers),
    canManageAdmins: grants(record.canManageAdmins),
    canTransferOwner: grants(record.canTransferOwner),
  }
}

export type GroupCapabilities = ReturnType<typeof groupCapabilities>

export type MemberAction = 'setAdmin' | 'cancelAdmin' | 'transferOwner' | 'remove'

const memberRules: [MemberAction, (may: GroupCapabilities, role: number) => boolean][] = [
  ['setAdmin', (may, role) => may.canManageAdmins && role === Role.member],
  ['cancelAdmin', (may, role) => may.canManageAdmins && role === Role.admin],
  ['transferOwner', (may) => may.canTransferOwner],
  ['remove', (may, role) => may.canManageMembers && (role !== Role.admin || may.canManageAdmins)],
]

/** What the user may do to a member, in the order offered: nothing to themselves, the owner or a customer. */
export function memberActions(member: ImMember, may: GroupCapabilities, myUserId: Id): MemberAction[] {
  const role = roleOf(member)
  if (isSameId(member.userId, myUserId) || role === Role.owner || !isStaffMember(member)) return []
  return memberRules.filter(([, allows]) => allows(may, role)).map(([action]) => action)
}
