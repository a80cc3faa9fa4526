import type { UserRights } from '@/domain/permission/rights'

let source = (): UserRights => ({ roles: [], permissions: [], menuIds: [] })

/** Start-up hands the user store over, since this layer lies below it. */
export function setPermissionSource(read: () => UserRights) {
  source = read
}

/** Read at every check, so a template or a computed value that asks follows a change of rights. */
export const currentRights = () => source()
