import { isBlank, isRecord, toArray, toRecord, type Id } from '@/domain/values'

/** The signed-in user, with whatever else the server tells of them. */
export interface UserInfo extends Record<string, unknown> {
  userId: Id
  userName: string
  nickName: string
  isDispatcher: string
  avatar?: string | null
  settableCashMoney?: number | null
  settableCommissionMoney?: number | null
  settableReimbursementMoney?: number | null
  settableExpenseMoney?: number | null
}

export interface PermissionInfo extends Record<string, unknown> {
  user: UserInfo
  roles: string[]
  permissions: string[]
}

export function toPermissionInfo(sent: unknown): PermissionInfo {
  const base = toRecord(sent)
  const user = toRecord(base.user)
  const id = user.id || user.userId || ''
  return {
    ...base,
    user: {
      ...user,
      userId: typeof id === 'number' ? id : String(id),
      userName: String(user.username || user.userName || ''),
      nickName: String(user.nickname || user.nickName || ''),
      isDispatcher: String(user.isDispatcher || '0'),
    },
    roles: toArray(base.roles),
    permissions: toArray(base.permissions),
  }
}

/** Depth first, each node before its children. */
function collectMenuIds(nodes: unknown): unknown[] {
  return toArray(nodes)
    .filter(isRecord)
    .flatMap((node) => [node.id || node.menuId, ...collectMenuIds(node.children)])
    .filter((id) => !isBlank(id))
}

/** A list that the server gives wins over the menu tree, even an empty one. */
export function menuIdsOf({ snapshot, menuIds, menus }: PermissionInfo): unknown[] {
  return [isRecord(snapshot) && snapshot.menuIds, menuIds].find(Array.isArray) ?? collectMenuIds(menus)
}
