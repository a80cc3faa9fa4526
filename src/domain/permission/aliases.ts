/*
 * Translates older server strings into an action key, another string or a rule. The resolver looks
 * here before it tries the action table, and expands what it finds. A string may stand on both
 * sides, as `form:updates:list` does, because the resolver leaves a name that it is already
 * expanding as it is.
 */
import { formAliases } from './formActions'
import { anyOf, type RawRule } from './rule'

const MANAGE_MESSAGES = 'system:message:manage'
const readMessages = anyOf('system:message:query', MANAGE_MESSAGES)
/**
 * Brings the four strings of `customer.statistics` down to two, as both analysis strings expand to
 * these.
 */
const readCustomers = anyOf('system:customer:query', 'system:customer:list')

/** Permission strings that the server used to issue, and what each stands for today. */
export const legacyPermissionAliases: ReadonlyMap<string, RawRule> = new Map(
  Object.entries({
    'system:order:edit': 'order.operate',
    'system:order:change': 'order.change.midway',
    'system:order:log': 'order.log',
    'system:order:remove': 'order.remove',
    'system:car:list': 'car.view',
    'system:car:edit': 'car.edit',
    'system:car:inspect': 'car.inspect',
    'system:message:menu': readMessages,
    'system:message:schedule:view': readMessages,
    'system:message:group:create': MANAGE_MESSAGES,
    'system:message:group:manage': MANAGE_MESSAGES,
    'system:message:groupPdf:send': MANAGE_MESSAGES,
    'system:message:schedule:edit': MANAGE_MESSAGES,
    'support:conversation:claim': MANAGE_MESSAGES,
    'support:conversation:transfer': MANAGE_MESSAGES,
    'support:analysis:auth': readCustomers,
    'support:analysis:auth:list': readCustomers,
    'form:updates:list': anyOf('form:updates:list', 'form:follow-updates:query'),
    'form:updates:add': anyOf('form:updates:add', 'form:follow-updates:create'),
    ...formAliases,
  }),
)
