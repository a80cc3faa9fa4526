import { APP_PERMISSION_ACTIONS } from '@/domain/permission/actions'
import { dynamicPages } from '@/domain/permission/dynamicPages'
import { APP_FORM_TYPE_ACTIONS, getFormTypePermissionRule } from '@/domain/permission/formTypes'
import { APP_PAGE_PERMISSIONS, APP_PUBLIC_PAGES } from '@/domain/permission/pages'
import { actionChecks } from './actions'
import { pageChecks } from './pages'

export * from './actions'
export * from './pages'
export { currentUserId, isDispatcher, setPermissionSource } from './source'

/** The tables and the checks as one record, carried by every page as `$permission`. */
export const permissionRules = {
  actions: APP_PERMISSION_ACTIONS,
  formTypeActions: APP_FORM_TYPE_ACTIONS,
  pages: APP_PAGE_PERMISSIONS,
  publicPages: APP_PUBLIC_PAGES,
  dynamicPages,
  getFormTypePermissionRule,
  ...actionChecks,
  ...pageChecks,
}
