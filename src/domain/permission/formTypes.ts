/*
 * Indexes the form actions by form type number once, on import, so that a bare number can be
 * turned into a rule.
 */
import { formAction, formKinds } from '@/domain/form/kinds'
import type { Action } from './actions'
import { anyOf, type PermissionRule } from './rule'

type FormTypeActions = Record<'list' | 'add' | 'edit' | 'reviewer', Action>

export type FormTypeMode = keyof FormTypeActions | 'viewOrReview' | 'viewOrAdd'

/** The actions of each `FormType` number. */
export const APP_FORM_TYPE_ACTIONS: Record<number, FormTypeActions> = {}

for (const { key, type } of formKinds) {
  if (!type) continue
  APP_FORM_TYPE_ACTIONS[type] = {
    list: formAction(key, 'list'),
    add: formAction(key, 'add'),
    edit: formAction(key, 'edit'),
    reviewer: formAction(key, 'reviewer'),
  }
}

/** Null for a number that is no form type. */
export function getFormTypePermissionRule(formType: unknown, mode: FormTypeMode = 'list'): PermissionRule {
  // Text such as "3" works too. A missing type becomes NaN and an empty one 0; neither has an
  // entry, as kinds without a type are skipped above.
  const actions = APP_FORM_TYPE_ACTIONS[Number(formType)]
  // Callers have to handle this null, because as a rule it lets everybody pass.
  if (!actions) return null
  if (mode === 'viewOrReview') return anyOf(actions.list, actions.reviewer)
  if (mode === 'viewOrAdd') return anyOf(actions.list, actions.add)
  return actions[mode] || actions.list
}
