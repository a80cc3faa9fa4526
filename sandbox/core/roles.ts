/**
 * Crosses resources with verbs into permission strings, so `grant(['car:manager'], ['query',
 * 'create'])` gives "car:manager:query" and "car:manager:create". The lists built this way are
 * stacked into one set of rights per role, and `holds` answers a question against such a set. The
 * constants are worked out from top to bottom when the module loads, so a list has to stand above
 * the ones that spread it.
 */
const grant = (resources: string[], verbs: string[]) =>
  resources.flatMap((resource) => verbs.map((verb) => `${resource}:${verb}`))
/**
 * Splits at single spaces: "stock-in stock-out" under `erp` gives "erp:stock-in" and
 * "erp:stock-out", and a doubled space would add a bare "erp:".
 */
const within = (domain: string, names: string) => names.split(' ').map((name) => `${domain}:${name}`)

const forms = [
  ...within('form', 'order-pick-up order-return order-change order-accident order-fine'),
  ...within('form', 'order-commission order-reimbursement day-expense settlement'),
  ...within('form', 'inspection maintenance parking'),
]
/** These three never got the server's newer verbs. */
const olderForms = within('form', 'voucher refund used')
/**
 * The two return kinds are left out, because whatever is granted on this list includes writing.
 * `erpReading` adds them for query alone.
 */
const erpBills = [
  ...within('erp', 'purchase-order purchase-in sale-order sale-out maintenance-out'),
  ...within('erp', 'stock-in stock-out stock-move stock-check finance-receipt finance-payment'),
]

const reading = [
  'system:order:query',
  'form:base:query',
  'form:returnInvoice:list',
  ...grant([...forms, 'car:condition'], ['query']),
  ...grant(olderForms, ['list']),
  ...grant(['form:follow-updates'], ['query', 'create']),
  ...grant(['system:message'], ['menu', 'query', 'group:manage']),
]
/**
 * The older forms take `add` and `edit` where the others take `create` and `update`, so a check
 * has to ask for the verb of the form at hand.
 */
const filing = [
  'system:order:update',
  'form:returnInvoice:create',
  'sys:urgent:order',
  ...grant([...forms, 'car:condition'], ['create']),
  ...grant(forms, ['update']),
  ...grant(olderForms, ['add', 'edit']),
]
const reviewing = [
  'car:condition:update',
  ...grant([...forms, ...olderForms], ['reviewer']),
  ...grant(['form:returnInvoice'], ['reviewer', 'retrySend']),
]
const managing = [
  'system:order:create',
  'system:order:delete',
  'system:user:query',
  'system:customer:query',
  'form:payment:list',
  'car:car-status:query',
  'support:conversation:transfer',
  ...grant(['car:manager'], ['query', 'create', 'update', 'delete']),
  ...grant(forms, ['reset', 'delete']),
  ...grant([...within('form', 'order-pick-up order-return'), ...olderForms], ['force']),
  ...grant(['system:message'], ['manage', 'group:create', 'groupPdf:send', 'schedule:edit']),
]
const erpReading = grant(
  [...within('erp', 'product stock stock-record purchase-return sale-return'), ...erpBills],
  ['query'],
)
const bookkeeping = [...erpReading, ...grant(['erp:product', ...erpBills], ['create', 'update'])]

export const MONEY_STATISTICS_MENU = 5082

export interface Rights {
  roles: string[]
  permissions: string[]
  menuIds: number[]
}

const role = (key: string, permissions: string[], menuIds: number[] = []): Rights => ({
  roles: [key],
  permissions,
  menuIds,
})

/**
 * The clerk writes ERP bills but lacks their `update-status`, which the manager holds by name and
 * the admin by wildcard. The viewer's permissions are the `erpReading` array itself, so copy an
 * entry before changing it.
 */
export const rightsOf = {
  driver: role('driver', [...reading, ...filing, 'car:manager:query']),
  reviewer: role('reviewer', [...reading, ...reviewing]),
  manager: role(
    'store_manager',
    [...reading, ...filing, ...reviewing, ...managing, ...bookkeeping, ...grant(erpBills, ['update-status'])],
    [MONEY_STATISTICS_MENU],
  ),
  admin: role('super_admin', ['*:*:*']),
  clerk: role('clerk', [...bookkeeping, ...grant(['form:day-expense'], ['query', 'create', 'update'])]),
  viewer: role('erp_viewer', erpReading),
  nobody: { roles: [], permissions: [], menuIds: [] },
} satisfies Record<string, Rights>

/** Whether `rights` hold the permission, or any one of a list. */
export function holds(rights: Rights, permission: string | string[]) {
  // These two role keys pass whatever their permissions say, even when an empty list is asked for.
  if (rights.roles.some((key) => key === 'admin' || key === 'super_admin')) return true
  // `flat` lets one string and a list be treated alike: `['a', 'b']` becomes the wildcard, "a" and
  // "b". Matching is by whole string, so a partial pattern such as "erp:*:query" would match only
  // itself.
  return ['*:*:*', permission].flat().some((wanted) => rights.permissions.includes(wanted))
}
