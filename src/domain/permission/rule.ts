import { isRecord } from '@/domain/values'
import type { Action } from './actions'

type OneOrMany<Item> = Item | readonly Item[]

/** Its parts are alternatives; `all` is the only one that needs every entry. */
interface RuleRecord<Name> {
  any?: Rule<Name>
  all?: Rule<Name>
  menuIds?: OneOrMany<number | string>
  menuId?: OneOrMany<number | string>
  roles?: OneOrMany<string>
  role?: OneOrMany<string>
  /** What `guard` shows when the rule fails. */
  message?: string
}

type Rule<Name> = Name | readonly Rule<Name>[] | RuleRecord<Name> | null | undefined

export type ServerPermission = `${string}:${string}`

/**
 * Nothing (it passes), an action key (`order.view`), a server permission string (`system:order:query`),
 * a list of which any one must pass, or a record.
 */
export type PermissionRule = Rule<Action | ServerPermission>

/** With any text for a name: for the tables that the actions are derived from, and for resolving. */
export type RawRule = Rule<string>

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

export const isRuleRecord = (value: unknown): value is RuleRecord<string> =>
  isRecord(value) && RULE_FIELDS.some((field) => field in value)

export const anyOf = <Name extends string>(...rules: Name[]) => ({ any: rules })

/** One value or several as a list, without the empty entries. */
export const toList = <Item>(value: OneOrMany<Item> | null | undefined) =>
  (Array.isArray(value) ? value : [value]).filter(Boolean) as NonNullable<Item>[]
