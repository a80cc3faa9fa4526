import type { UserRights } from '@/domain/permission/rights'
import type { Id } from '@/domain/values'

type CurrentUser = UserRights & { userId?: Id; isDispatcher?: string }

let source = (): CurrentUser => ({ roles: [], permissions: [], menuIds: [] })

/** Start-up hands the user store over, since this layer lies below it. */
export function setPermissionSource(read: () => CurrentUser) {
  source = read
}

/** Read at every check, so a template or a computed value that asks follows a change of rights. */
export const currentRights = () => source()

/** Empty while no user is known. */
export const currentUserId = () => String(source().userId || '')

export const isDispatcher = () => String(source().isDispatcher) === '1'
