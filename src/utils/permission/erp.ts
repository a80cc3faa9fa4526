import { ERP_HOME_PERMISSIONS } from '@/domain/permission/erp'
import { toList } from '@/domain/permission/rule'
import { showToast } from '@/platform/feedback'
import { holdsPermission } from './actions'
import { stepBack } from './pages'

// These checks read the permission strings directly: an administrator role alone opens no ERP screen.

type Permissions = string | readonly string[] | null

const STEP_BACK_DELAY_MS = 250

/** @public */
export const hasErpPermi = (permission?: string) => holdsPermission(permission)

/** Passes when there is nothing to ask for. @public */
export function hasAnyErpPermi(permissions?: Permissions): boolean {
  const list = toList(permissions)
  return list.length === 0 || list.some(hasErpPermi)
}

/** @public */
export const hasErpAccess = () => hasAnyErpPermi(ERP_HOME_PERMISSIONS)

/** @public */
export const filterErpItemsByPermission = <Item extends { permission?: Permissions }>(
  items: readonly Item[] = [],
) => items.filter(({ permission }) => hasAnyErpPermi(permission))

/** For a screen's load: a refusal shows the message and leaves the screen. @public */
export function guardErpAccess(permissions?: Permissions, message = '暂无ERP权限'): boolean {
  if (hasAnyErpPermi(permissions)) return true
  showToast(message)
  stepBack(STEP_BACK_DELAY_MS)
  return false
}
