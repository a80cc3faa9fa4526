import { isRecord } from '@/domain/values'

type OneOrMany<Item> = Item | readonly Item[]

/** Its parts are alternatives; `all` is the only one that needs every entry. */
export interface RuleRecord {
  any?: PermissionRule
  all?: PermissionRule
  menuIds?: OneOrMany<number | string>
  menuId?: OneOrMany<number | string>
  roles?: OneOrMany<string>
  role?: OneOrMany<string>
  /** What `guard` shows when the rule fails. */
  message?: string
}

/**
 * Nothing (it passes), an action key (`order.view`), a server permission string (`system:order:query`),
 * a list of which any one must pass, or a record.
 */
export type PermissionRule = string | readonly PermissionRule[] | RuleRecord | null | undefined

/** A rule with every action and older string replaced by the permission strings it stands for. */
export interface ResolvedRule {
  readonly any: readonly string[]
  readonly all?: readonly string[]
  readonly menuIds?: readonly number[]
  readonly roles?: readonly string[]
  readonly message?: string
  readonly explicit: true
}

/** Stands in for an action of a switched-off feature; nobody holds it. */
export const FEATURE_DISABLED = '__feature_disabled__'

const RULE_FIELDS = ['any', 'all', 'menuIds', 'menuId', 'roles', 'role', 'message']

export const isRuleRecord = (value: unknown): value is RuleRecord =>
  isRecord(value) && RULE_FIELDS.some((field) => field in value)

export const anyOf = (...rules: string[]): RuleRecord => ({ any: rules })

/** One value or several as a list, without the empty entries. */
export const toList = <Item>(value: OneOrMany<Item> | null | undefined) =>
  (Array.isArray(value) ? value : [value]).filter(Boolean) as NonNullable<Item>[]
