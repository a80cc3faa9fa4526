/*
 * Ties what the app offers to the server strings that grant it, and derives the dotted keys twice:
 * `KeysOf` for the compiler, `flatten` for run time. The rule resolver looks names up in the
 * resulting map, so the two walks have to stop at the same leaves, the values that are rules
 * themselves. A new action needs an entry in the tree alone; its type and its map entry follow
 * from that.
 */
import { isRecord } from '@/domain/values'
import { erpActions } from './erpActions'
import { formActions } from './formActions'
import { anyOf, isRuleRecord, type RawRule } from './rule'

/**
 * As a lone rule this string stays as it is; inside an `anyOf` or an `all` the alias table widens
 * it to the query and manage strings. So `message.view` looks for the menu string, while
 * `message.support.claim` takes either of the other two.
 */
const MESSAGE_MENU = 'system:message:menu'
const editOrder = anyOf('system:order:edit', 'system:order:update')

/** What a user can do in the app, and the server permissions that grant it. */
export const APP_PERMISSION_ACTIONS = {
  order: {
    view: 'system:order:query',
    operate: editOrder,
    remark: { add: editOrder },
    log: anyOf('system:order:log', 'form:payment:list'),
    remove: anyOf('system:order:remove', 'system:order:delete'),
    payLink: { create: 'form:payment:list' },
    change: { midway: anyOf('system:order:change', 'system:order:edit', 'system:order:update') },
  },
  message: {
    view: MESSAGE_MENU,
    chat: MESSAGE_MENU,
    text: MESSAGE_MENU,
    media: MESSAGE_MENU,
    voice: MESSAGE_MENU,
    file: MESSAGE_MENU,
    location: MESSAGE_MENU,
    forward: MESSAGE_MENU,
    favorite: MESSAGE_MENU,
    recall: MESSAGE_MENU,
    translate: MESSAGE_MENU,
    knowledgeBase: MESSAGE_MENU,
    orderSend: { all: [MESSAGE_MENU, 'system:order:query'] },
    group: {
      create: 'system:message:group:create',
      manage: 'system:message:group:manage',
      pdf: 'system:message:groupPdf:send',
    },
    support: {
      claim: anyOf('support:conversation:claim', MESSAGE_MENU),
      transfer: 'support:conversation:transfer',
    },
    urgent: 'sys:urgent:order',
    schedule: {
      view: anyOf('system:message:schedule:view', 'system:message:schedule:edit'),
      edit: 'system:message:schedule:edit',
    },
  },
  contacts: { view: MESSAGE_MENU },
  car: {
    view: anyOf('system:car:list', 'car:manager:query'),
    edit: anyOf('system:car:edit', 'car:manager:update'),
    inspect: anyOf('system:car:inspect', 'car:condition:create', 'car:condition:update'),
    statistics: 'car:car-status:query',
  },
  customer: {
    statistics: anyOf(
      'system:customer:list',
      'system:customer:query',
      'support:analysis:auth',
      'support:analysis:auth:list',
    ),
  },
  payment: { logs: 'form:payment:list' },
  form: formActions,
  erp: erpActions,
}

type KeysOf<Tree> = {
  [Name in keyof Tree & string]: Tree[Name] extends RawRule ? Name : `${Name}.${KeysOf<Tree[Name]>}`
}[keyof Tree & string]

/** The dotted key of an action. */
export type Action = KeysOf<typeof APP_PERMISSION_ACTIONS>

function flatten(tree: Record<string, unknown>, prefix = ''): [string, RawRule][] {
  return Object.entries(tree).flatMap(([name, value]): [string, RawRule][] => {
    // Rules are tested before groups because a rule record is a record as well: otherwise
    // `order.operate` would turn into `order.operate.any`. For the same reason no group may name
    // an action `any`, `role` or another rule field.
    if (typeof value === 'string' || Array.isArray(value) || isRuleRecord(value))
      return [[prefix + name, value]]
    return isRecord(value) ? flatten(value, `${prefix}${name}.`) : []
  })
}

/** The same actions by dotted key: `order.remark.add`. */
export const actionRules: ReadonlyMap<string, RawRule> = new Map(flatten(APP_PERMISSION_ACTIONS))
