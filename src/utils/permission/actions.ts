import { featureFlags } from '@/config'
import { getFormTypePermissionRule, type FormTypeMode } from '@/domain/permission/formTypes'
import { createRuleResolver } from '@/domain/permission/resolve'
import * as rights from '@/domain/permission/rights'
import type { PermissionRule } from '@/domain/permission/rule'
import { showToast } from '@/platform/feedback'
import { currentRights } from './source'

export const resolveRule = createRuleResolver(featureFlags)

/** Whether the signed-in user passes the rule. */
export const can = (rule?: PermissionRule) => rights.satisfies(currentRights(), resolveRule(rule))

/** @public */
export const cannot = (rule?: PermissionRule) => !can(rule)

export const hasPermissionRule = (rule?: PermissionRule) => can(rule)

/** Like `can`, and tells the user of a refusal. */
export function guard(rule?: PermissionRule, { message }: { message?: string } = {}): boolean {
  if (can(rule)) return true
  showToast(message || resolveRule(rule)?.message || '暂无权限')
  return false
}

/** @public */
export const hasPermission = (permission?: string) => rights.hasPermission(currentRights(), permission)
export const hasRole = (role?: string) => rights.hasRole(currentRights(), role)
/** @public */
export const hasMenuId = (menuId: unknown) => rights.hasMenuId(currentRights(), menuId)

/** The exact string or the wildcard: no aliases, and no pass for the administrator roles. */
export const holdsPermission = (permission?: string) => rights.holdsPermission(currentRights(), permission)

/** The items whose rule passes; an item without one stays. */
export const filterByPermission = <Item extends object & { permission?: PermissionRule }>(
  items: readonly Item[] = [],
  field = 'permission',
) => items.filter((item) => can(Reflect.get(item, field) as PermissionRule))

export const canAccessFormType = (formType: unknown, mode?: FormTypeMode) =>
  can(getFormTypePermissionRule(formType, mode))

/** For a picker of form types. Its entry for all kinds names no type, so it always stays. */
export const filterFormTypeItems = <Item extends { value?: unknown }>(
  items: readonly Item[] = [],
  mode?: FormTypeMode,
) => items.filter(({ value }) => canAccessFormType(value, mode))

// Named one by one: spreading an `import * as` would add the bundler's helpers to the launch as a file.
export const actionChecks = {
  can,
  canAccessFormType,
  cannot,
  filterByPermission,
  filterFormTypeItems,
  guard,
  hasMenuId,
  hasPermission,
  hasPermissionRule,
  hasRole,
  holdsPermission,
  resolveRule,
}
