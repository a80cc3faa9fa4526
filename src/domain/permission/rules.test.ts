/*
 * Runs the real tables, resolver and rights check together, with the feature switches on and with
 * none set. One part pins the strings that a rule comes down to, another the users that pass it,
 * so a changed action, alias or form kind shows up as a different set or verdict.
 */
import { describe, expect, test } from 'vitest'
import { createFeatureFlags } from '@/domain/featureFlags'
import { actionRules } from './actions'
import { ERP_HOME_PERMISSIONS, ERP_PERMISSIONS, getErpVisibleSummaryTotal } from './erp'
import { createRuleResolver } from './resolve'
import { satisfies, type UserRights } from './rights'
import type { RawRule } from './rule'

/**
 * The proxy answers "on" to whatever name is asked, so a new switch needs no entry here.
 */
const allOn = createRuleResolver(createFeatureFlags(new Proxy({}, { get: () => 'on' })))
const allOff = createRuleResolver(createFeatureFlags({}))

const user = (rights: Partial<UserRights>): UserRights => ({
  roles: [],
  permissions: [],
  menuIds: [],
  ...rights,
})
const holder = (...permissions: string[]) => user({ permissions })
const admin = user({ roles: ['super_admin'] })

test('the tables are complete', () => {
  // The 49 are eleven bills with four strings, the product with three, and stock and stock record
  // with one apiece: 44 + 3 + 2. Their query strings make the 14.
  const sizes = [actionRules.size, Object.keys(ERP_PERMISSIONS).length, ERP_HOME_PERMISSIONS.length]
  expect(sizes).toEqual([160, 49, 14])
})

// Some names lead back to themselves, such as `system:order:edit`, and have to end there.
// `constructor` shows that inherited object members are not taken for actions.
test.each<[string, string[]]>([
  ['system:order:edit', ['system:order:edit', 'system:order:update']],
  [
    'form.getCar.force',
    ['form:up:force', 'form:getCar:force', 'form:order-pick-up:force', 'form:order-pick-up:reset'],
  ],
  ['form.condition.reviewer', ['form:condition:reviewer', 'car:condition:update']],
  ['form.commission.force', ['form:commission:force', 'form:order-commission:reset']],
  ['form:parking:reviewer', ['form:parking:reviewer']],
  [
    'form.accMaintenance.list',
    ['form:acc-maintenance:list', 'form:acc_maintenance:list', 'form:maintenance:query'],
  ],
  ['form:acc_maintenance:add', ['form:acc-maintenance:add', 'form:maintenance:create']],
  [
    'form.expense.reviewer',
    [
      'form:expense:reviewer',
      'form:day-expense:reviewer',
      'form:up:reviewer',
      'form:getCar:reviewer',
      'form:order-pick-up:reviewer',
    ],
  ],
  ['form:updates:list', ['form:updates:list', 'form:follow-updates:query']],
  ['message.view', ['system:message:menu']],
  ['system:message:menu', ['system:message:query', 'system:message:manage']],
  ['message.support.claim', ['system:message:query', 'system:message:manage']],
  ['message.schedule.edit', ['system:message:schedule:edit']],
  ['customer.statistics', ['system:customer:list', 'system:customer:query']],
  ['erp.purchase.inEdit', ['erp:purchase-in:create', 'erp:purchase-in:update']],
  ['constructor', ['constructor']],
])('%s is granted by exactly %j', (rule, permissions) => {
  // Sets, because order and repeats do not matter: `customer.statistics` resolves to six entries
  // with two distinct strings.
  expect(new Set(allOn(rule)?.any)).toEqual(new Set(permissions))
})

// An empty record counts as no rule and passes, while an empty list holds nothing that could pass,
// even for an administrator. A role nested in a list is dropped. In `message.orderSend` the menu
// string widens to query and manage, and under `all` both are then required. The JSON user has a
// bare string for permissions, in which a substring search would succeed.
test.each<[RawRule, UserRights, boolean]>([
  [undefined, holder(), true],
  ['', holder(), true],
  [{}, holder(), true],
  [[], admin, false],
  [{ all: [] }, admin, false],
  ['order.view', holder('*:*:*'), true],
  ['order.view', admin, true],
  ['order.view', holder('order.view'), false],
  ['order.view', JSON.parse('{"permissions":"system:order:query","roles":null}'), false],
  [{ any: 'a', role: 'driver' }, user({ roles: ['driver'] }), true],
  [[{ roles: 'driver' }], user({ roles: ['driver'] }), false],
  ['message.orderSend', holder('system:message:query', 'system:order:query'), false],
  ['message.orderSend', holder('system:message:query', 'system:message:manage', 'system:order:query'), true],
  ['form.record.statistics', user({ menuIds: ['5082'] }), true],
  ['form.record.statistics', holder('*:*:*'), true],
  ['form.record.statistics', user({ menuIds: [5081] }), false],
  [{ menuId: 'x' }, admin, false],
])('%j for %j gives %s', (rule, rights, verdict) => {
  expect(satisfies(rights, allOn(rule))).toBe(verdict)
})

describe('with the switches off', () => {
  // Holds both the administrator role and the wildcard, yet the marker of a disabled feature is
  // refused before either is looked at.
  const almighty = user({ roles: ['admin'], permissions: ['*:*:*'] })

  test.each([
    'message.view',
    'contacts.view',
    'form:refund:add',
    'form:used:list',
    'form:returnInvoice:create',
  ])('nobody passes %s', (rule) => {
    // The first verdict shows that the switches, not missing rights, cause the refusal.
    expect([allOn, allOff].map((resolve) => satisfies(almighty, resolve(rule)))).toEqual([true, false])
  })

  test('a rule over several kinds still passes on those that are on', () => {
    // Kinds that are off become markers inside the `any` list; they fail one by one and leave the
    // parking string to pass.
    expect(satisfies(holder('form:parking:create'), allOff('form.record.my'))).toBe(true)
    expect(satisfies(holder('form:refund:add'), allOff('form.record.my'))).toBe(false)
  })
})

test('the ERP summary adds up what reads as a number, unless a count is missing', () => {
  const tiles = ['a', 'b', 'c'].map((key) => ({ key }))
  // 2 + 3: the text "many" adds nothing, and `hidden` has no tile.
  expect(getErpVisibleSummaryTotal({ a: 2, b: '3', c: 'many', hidden: 7 }, tiles)).toBe(5)
  expect(getErpVisibleSummaryTotal({ a: 2, c: 1 }, tiles)).toBeUndefined()
})
