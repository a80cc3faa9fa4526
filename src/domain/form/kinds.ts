import type { RoutePath } from '@/pageTable'

export const FORM_OPERATIONS = ['list', 'add', 'edit', 'force', 'reviewer'] as const
export type FormOperation = (typeof FORM_OPERATIONS)[number]

interface FormKindFacts {
  /** The `FormType` number, for the kinds that the record centre lists. */
  type?: number
  /** The folder of its pages under `/pages/form/`. */
  folder: string
  /** The page that adds a record, when it is not `save`. */
  savePage?: string
  /** The query name that turns the save page into an edit page, beside `id`. */
  idKey?: string
  /** The path that its API module calls. */
  apiPath?: string
  /** The base that the server answers under, in place of `apiPath`. Its permission strings name it too. */
  serverPath?: string
  /** The prefixes of the permission strings that the server used to issue. */
  legacyPrefixes: readonly string[]
  /** The verbs that grant an operation, where they are not the usual ones. */
  verbs?: Partial<Record<FormOperation, readonly string[]>>
}

/** A kind's key is the middle word of its permission actions: `form.getCar.add`. */
const table = {
  getCar: {
    type: 1,
    folder: 'get_car',
    apiPath: '/form/pickup',
    serverPath: '/form/order-pick-up',
    legacyPrefixes: ['form:up', 'form:getCar'],
    verbs: { force: ['force', 'reset'] },
  },
  returnCar: {
    type: 2,
    folder: 'return_car',
    apiPath: '/form/return',
    serverPath: '/form/order-return',
    legacyPrefixes: ['form:return', 'form:returnCar'],
    verbs: { force: ['force', 'reset'] },
  },
  accident: {
    type: 6,
    folder: 'accident',
    idKey: 'accident_id',
    apiPath: '/form/accident',
    serverPath: '/form/order-accident',
    legacyPrefixes: ['form:accident'],
  },
  maintenance: {
    type: 10,
    folder: 'maintenance',
    idKey: 'maintenance_id',
    apiPath: '/form/maintenance',
    serverPath: '/form/maintenance',
    legacyPrefixes: ['form:maintenance'],
  },
  inspection: {
    type: 5,
    folder: 'inspection',
    idKey: 'inspection_id',
    apiPath: '/form/inspection',
    serverPath: '/form/inspection',
    legacyPrefixes: ['form:inspection'],
  },
  parking: {
    type: 7,
    folder: 'parking',
    idKey: 'parking_id',
    apiPath: '/form/parking',
    serverPath: '/form/parking',
    legacyPrefixes: ['form:parking'],
  },
  condition: {
    folder: 'condition',
    apiPath: '/form/condition',
    serverPath: '/car/condition',
    legacyPrefixes: ['form:condition'],
    verbs: { reviewer: ['update'] },
  },
  change: {
    type: 12,
    folder: 'change',
    idKey: 'change_id',
    apiPath: '/form/change',
    serverPath: '/form/order-change',
    legacyPrefixes: ['form:change'],
  },
  fine: {
    type: 8,
    folder: 'fine',
    idKey: 'fine_id',
    apiPath: '/form/fine',
    serverPath: '/form/order-fine',
    legacyPrefixes: ['form:fine'],
  },
  reimbursement: {
    type: 4,
    folder: 'reimbursement',
    idKey: 'reimbursement_id',
    apiPath: '/form/reimbursement',
    serverPath: '/form/order-reimbursement',
    legacyPrefixes: ['form:reimbursement'],
    verbs: { force: ['reset'] },
  },
  commission: {
    type: 9,
    folder: 'commission',
    idKey: 'commission_id',
    apiPath: '/form/commission',
    serverPath: '/form/order-commission',
    legacyPrefixes: ['form:commission'],
    verbs: { force: ['reset'] },
  },
  expense: {
    type: 3,
    folder: 'expense',
    idKey: 'expense_id',
    apiPath: '/form/expense',
    serverPath: '/form/day-expense',
    legacyPrefixes: ['form:expense'],
    verbs: { force: ['reset'] },
  },
  settlement: {
    folder: 'settle',
    idKey: 'id',
    apiPath: '/form/settlement',
    serverPath: '/form/settlement',
    legacyPrefixes: ['form:settlement'],
  },
  voucher: {
    type: 13,
    folder: 'voucher',
    savePage: 'index',
    idKey: 'voucher_id',
    apiPath: '/form/voucher',
    legacyPrefixes: ['form:voucher'],
  },
  refund: {
    type: 15,
    folder: 'refund',
    savePage: 'index',
    idKey: 'refund_id',
    apiPath: '/form/refund',
    legacyPrefixes: ['form:refund'],
  },
  accMaintenance: {
    type: 14,
    folder: 'acc_maintenance',
    idKey: 'acc_maintenance_id',
    apiPath: '/form/acc-maintenance',
    serverPath: '/form/maintenance',
    legacyPrefixes: ['form:acc-maintenance', 'form:acc_maintenance'],
  },
  used: { folder: 'used', legacyPrefixes: ['form:used'] },
} as const satisfies Record<string, FormKindFacts>

export type FormKindKey = keyof typeof table

/** The kinds that the record centre lists: those with a `type`. */
export type ListedKind = Exclude<FormKindKey, 'condition' | 'settlement' | 'used'>

export interface FormKind extends FormKindFacts {
  key: FormKindKey
}

/** Every kind of form. The permission actions, the page rules and the path adapter all derive from it. */
export const formKinds: readonly FormKind[] = Object.entries(table).map(([key, facts]) => ({
  key: key as FormKindKey,
  ...facts,
}))

/** The same kinds by key: `FORM_KINDS.parking.type` is 7. */
export const FORM_KINDS = table

export const formAction = (kind: FormKindKey, operation: FormOperation) =>
  `form.${kind}.${operation}` as const

type PageIn<Folder extends string, Path = RoutePath> = Path extends `/pages/form/${Folder}/${infer Page}`
  ? Page
  : never
type PageOf<Kind extends FormKindKey> = PageIn<(typeof table)[Kind]['folder']>

/** The route of one of a kind's pages; without a name, of the page that adds a record. */
export function formRoute<Kind extends FormKindKey>(kind: Kind, page?: PageOf<Kind>): RoutePath {
  const { folder, savePage = 'save' }: FormKindFacts = table[kind]
  return `/pages/form/${folder}/${page ?? savePage}` as RoutePath
}
