import { hasRole as passesRole, holdsPermission } from '@/utils/permission'

const hasRole = (role?: string) => Boolean(role) && passesRole(role)

/** Tests of the raw permission strings and roles; screens ask for actions through `$canAction`. */
export const auth = {
  hasPermi: holdsPermission,
  hasPermiOr: (permissions: readonly string[]) => permissions.some(holdsPermission),
  hasPermiAnd: (permissions: readonly string[]) => permissions.every(holdsPermission),
  hasRole,
  hasRoleOr: (roles: readonly string[]) => roles.some(hasRole),
  hasRoleAnd: (roles: readonly string[]) => roles.every(hasRole),
}
