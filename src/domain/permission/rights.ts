import { FEATURE_DISABLED, type ResolvedRule } from './rule'

/** What the server has granted a user. */
export interface UserRights {
  roles: readonly string[]
  permissions: readonly string[]
  menuIds: readonly (number | string)[]
}

const WILDCARD = '*:*:*'
const ADMIN_ROLES = ['admin', 'super_admin']

/** The lists come back from storage, where anything may stand. */
const includes = (list: readonly string[], entry: string) => Array.isArray(list) && list.includes(entry)

const isAdmin = (user: UserRights) => ADMIN_ROLES.some((role) => includes(user.roles, role))

/** Reads the permission strings directly: the wildcard counts, the administrator roles do not. */
export const holdsPermission = (user: UserRights, permission?: string | null): boolean =>
  !!permission && (includes(user.permissions, WILDCARD) || includes(user.permissions, permission))

export function hasPermission(user: UserRights, permission?: string | null): boolean {
  if (!permission) return true
  if (permission.startsWith(FEATURE_DISABLED)) return false
  return isAdmin(user) || holdsPermission(user, permission)
}

export const hasRole = (user: UserRights, role?: string | null): boolean =>
  !role || isAdmin(user) || includes(user.roles, role)

export function hasMenuId(user: UserRights, menuId: unknown): boolean {
  const id = Number(menuId)
  if (!Number.isFinite(id)) return false
  if (hasPermission(user, WILDCARD)) return true
  return Array.isArray(user.menuIds) && user.menuIds.some((held) => Number(held) === id)
}

/** No rule passes for everybody; a rule with nothing to check fails for everybody. */
export function satisfies(user: UserRights, rule: ResolvedRule | null): boolean {
  if (!rule) return true
  const { any, all = [], roles = [], menuIds = [] } = rule
  const isGranted = (permission: string) => hasPermission(user, permission)
  return (
    roles.some((role) => hasRole(user, role)) ||
    menuIds.some((id) => hasMenuId(user, id)) ||
    any.some(isGranted) ||
    (all.length > 0 && all.every(isGranted))
  )
}
