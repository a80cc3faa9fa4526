import {
  FORM_OPERATIONS,
  formAction,
  formKinds,
  type FormKind,
  type FormKindKey,
  type FormOperation,
} from '@/domain/form/kinds'
import { anyOf, type RawRule } from './rule'

const USUAL_VERBS: Record<FormOperation, string[]> = {
  list: ['query'],
  add: ['create'],
  edit: ['update'],
  force: ['update'],
  reviewer: ['reviewer'],
}

const STATISTICS_MENU_ID = 5082

const tableOf = <Name extends string>(names: readonly Name[], ruleOf: (name: Name) => RawRule) =>
  Object.fromEntries(names.map((name) => [name, ruleOf(name)])) as Record<Name, RawRule>

/** The older strings that grant an operation: as a rule, one for each of the kind's prefixes. */
function legacyGrants({ key, legacyPrefixes }: FormKind, operation: FormOperation): string[] {
  const grants = legacyPrefixes.map((prefix) => `${prefix}:${operation}`)
  // The spelling with an underscore was only ever issued for the list.
  if (key === 'accMaintenance' && operation !== 'list') return grants.slice(0, 1)
  // Whoever reviews pick-ups reviews the daily expenses too.
  if (key === 'expense' && operation === 'reviewer') return [...grants, 'form:up:reviewer']
  return grants
}

function operationRule(kind: FormKind, operation: FormOperation): RawRule {
  const resource = kind.serverPath?.slice(1).replace('/', ':')
  const verbs = resource ? (kind.verbs?.[operation] ?? USUAL_VERBS[operation]) : []
  const current = verbs.map((verb) => `${resource}:${verb}`)
  const grants = [...new Set([...legacyGrants(kind, operation), ...current])]
  return grants.length > 1 ? anyOf(...grants) : grants[0]
}

const kindActions = Object.fromEntries(
  formKinds.map((kind) => [
    kind.key,
    tableOf(FORM_OPERATIONS, (operation) => operationRule(kind, operation)),
  ]),
) as Record<FormKindKey, Record<FormOperation, RawRule>>

/** The used-car sheet keeps no records. */
const ofRecordKinds = (operation: FormOperation) =>
  formKinds.filter(({ key }) => key !== 'used').map(({ key }) => formAction(key, operation))

const INVOICE_OPERATIONS = ['list', 'create', 'reviewer', 'retrySend'] as const

export const formActions = {
  record: {
    view: anyOf('form.record.dynamic', 'form.record.my'),
    dynamic: anyOf('form:base:query', 'form:log:query', ...ofRecordKinds('list')),
    my: anyOf(...ofRecordKinds('list'), ...ofRecordKinds('add')),
    check: anyOf(...ofRecordKinds('reviewer')),
    statistics: { menuIds: [STATISTICS_MENU_ID] },
  },
  returnInvoice: tableOf(INVOICE_OPERATIONS, (name) => `form:returnInvoice:${name}`),
  ...kindActions,
}

/** Each older form string stands for the action of its kind and operation. */
export const formAliases: Record<string, string> = Object.fromEntries([
  ...formKinds.flatMap(({ key, legacyPrefixes }) =>
    legacyPrefixes.flatMap((prefix) =>
      FORM_OPERATIONS.map((operation) => [`${prefix}:${operation}`, formAction(key, operation)]),
    ),
  ),
  ...INVOICE_OPERATIONS.map((name) => [`form:returnInvoice:${name}`, `form.returnInvoice.${name}`]),
])
