import type { Id } from '@/domain/values'
import { isSameId, textOf } from './wire'

export const Role = { member: 0, admin: 1, owner: 2 } as const

/** Also a message's `senderType`, where 0 is the system. */
export const MemberType = { staff: 1, customer: 2 } as const

interface Person {
  userId: Id
  nickName?: string
  userName?: string
  avatar?: string
  deptName?: string
  phonenumber?: string
}

/** An entry of the staff directory. */
export interface ImContact extends Person {
  roleName?: string
  pinyin?: string
}

export interface ImMember extends Person {
  /** A `Role`. */
  role?: number
  /** A `MemberType`; a member without one is staff. */
  memberType?: number
}

/** What the signed-in user may do in a group. A reply may leave out what they may not. */
export interface GroupManagePermission {
  hasPermission: boolean
  isSystemAdmin: boolean
  isOwner: boolean
  isAdmin: boolean
  role: number
  canEditName: boolean
  canManageMembers: boolean
  canInviteMembers: boolean
  canManageAdmins: boolean
  canTransferOwner: boolean
}

/** What an avatar without a picture shows. */
export const initialOf = (name?: string | null) => ([...textOf(name).trim()][0] ?? '').toUpperCase()

export const personName = (person?: { nickName?: string; userName?: string; name?: string } | null) =>
  textOf(person?.nickName) || textOf(person?.userName) || textOf(person?.name)

/** The people of a reply; the user's own entry, when it has no picture, takes theirs. */
export const withOwnAvatar = <Row extends Person>(
  rows: readonly Row[],
  user: { userId: Id; avatar: string },
) =>
  rows
    .filter(Boolean)
    .map((row) => (!row.avatar && isSameId(row.userId, user.userId) ? { ...row, avatar: user.avatar } : row))
