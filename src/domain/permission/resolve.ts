import type { FeatureFlags } from '@/domain/featureFlags'
import { actionRules } from './actions'
import { legacyPermissionAliases } from './aliases'
import { FEATURE_DISABLED, isRuleRecord, toList, type RawRule, type ResolvedRule } from './rule'

/**
 * Gives `resolveRule` for one set of feature switches. How a rule resolves depends on the tables and the
 * switches alone, so it is worked out once: lists ask for every row they draw.
 */
export function createRuleResolver(flags: FeatureFlags) {
  /** `visited` holds the names being expanded; one met again stands for itself, which ends alias cycles. */
  function resolveName(rule: RawRule, visited: string[]): RawRule {
    if (typeof rule !== 'string') return rule
    const target = visited.includes(rule) ? undefined : legacyPermissionAliases.get(rule)
    if (target) {
      const isCycle = typeof target === 'string' && visited.includes(target)
      return isCycle ? rule : resolveName(target, [...visited, rule])
    }
    const feature = flags.getDisabledFeatureForAction(rule)
    if (feature) return `${FEATURE_DISABLED}:${feature}`
    return visited.includes(rule) ? rule : (actionRules.get(rule) ?? rule)
  }

  /** A nested rule gives up its roles, its menu ids and its own any-or-all sense. */
  function expand(rules: RawRule, mode: 'any' | 'all', visited: string[]): string[] {
    return toList<RawRule>(rules).flatMap((entry) => {
      const rule = resolveName(entry, visited)
      const path = typeof entry === 'string' ? [...visited, entry] : visited
      if (Array.isArray(rule)) return expand(rule, mode, path)
      if (isRuleRecord(rule)) return expand(rule[mode] || rule.any || rule.all, mode, path)
      return String(rule)
    })
  }

  function resolve(given: RawRule): ResolvedRule | null {
    const rule = resolveName(given, [])
    const visited = typeof given === 'string' ? [given] : []
    if (!rule) return null
    if (typeof rule === 'string') return { any: [rule], explicit: true }
    if (Array.isArray(rule)) return { any: expand(rule, 'any', visited), explicit: true }
    if (!isRuleRecord(rule)) return null
    return {
      any: expand(rule.any, 'any', visited),
      all: expand(rule.all, 'all', visited),
      menuIds: toList(rule.menuIds ?? rule.menuId)
        .map(Number)
        .filter(Number.isFinite),
      roles: toList(rule.roles ?? rule.role),
      message: rule.message,
      explicit: true,
    }
  }

  const known = new Map<string, ResolvedRule | null>()

  return function resolveRule(rule?: RawRule): ResolvedRule | null {
    // By content: templates build their lists anew at every draw.
    const key = JSON.stringify(rule ?? null)
    if (!known.has(key)) known.set(key, resolve(rule))
    return known.get(key) ?? null
  }
}
