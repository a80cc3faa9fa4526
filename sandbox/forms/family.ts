import type { Access, Call } from '../core/api.ts'
import { defineCollection, type Collection, type NewRow, type Tenant } from '../core/collection.ts'
import type { Filters } from '../core/filters.ts'
import { demoAccounts, type AccountName } from '../core/staff.ts'

export const FormStatus = {
  pending: 0,
  processing: 1,
  approved: 2,
  rejected: 3,
  reReview: 4,
  settled: 5,
  reversed: 9,
} as const

/** What the server knows of every form; a family's own fields are stored as they come. */
export interface FormRow {
  id: number
  status: number
  operUserId: number
  nickName: string
  createTime: string
  updateTime: string | null
  orderId?: string | null
  carId?: number | null
  carNumber?: string | null
  [field: string]: unknown
}

export type Verb = 'query' | 'create' | 'update' | 'delete' | 'reviewer'

/** What is particular to one family. Every hook may refuse the call. */
export interface FamilyRules {
  seed?(tenant: Tenant): NewRow<FormRow>[]
  /** Beside the filters that every family has. */
  filters?: Filters<FormRow>
  /** The verbs whose access is not the regular one. */
  access?: Partial<Record<Verb, Access>>
  /** Runs before a create or an update; the fields it returns are stored over those sent. */
  beforeSave?(call: Call, stored?: FormRow): Partial<FormRow> | undefined
  afterCreate?(row: FormRow, call: Call): void
  afterUpdate?(row: FormRow, call: Call): void
  afterDecision?(row: FormRow, call: Call): void
  /** The record as `get` and the by-order lookup answer it, when that is more than what is stored. */
  describe?(row: FormRow, call: Call): object
}

export interface FormFamily extends FamilyRules {
  /** Gives the collection's name, the path `/form/NAME` and the permissions `form:NAME:…`. */
  name: string
  /** "car" for a family that lives under `/car/NAME` and `car:NAME:…`. */
  area?: 'form' | 'car'
  formType?: number
  /** For a family that holds records of two kinds. */
  formTypeOf?(row: FormRow): number
  /** Answers under the older paths and asks for the older verbs. */
  isOlder?: boolean
  /** Answers an order's record under `/by/`. The app finds those of the other families through their page. */
  hasOrderLookup?: boolean
  records: Collection<FormRow>
}

export const defineFamily = (family: Omit<FormFamily, 'records'>): FormFamily => ({
  ...family,
  records: defineCollection(family.name, family.seed),
})

/** For seeds: the shared fields of a record that `account` filed at `time` and that now has `status`. */
export function filedBy(
  account: AccountName,
  time: string,
  status: number = FormStatus.pending,
  checkRemark = '',
) {
  const { id, nickname } = demoAccounts[account]
  const { reviewer } = demoAccounts
  const isDecided = status !== FormStatus.pending && status !== FormStatus.processing
  return {
    status,
    checkRemark,
    operUserId: id,
    nickName: nickname,
    createTime: time,
    updateTime: isDecided ? time : null,
    reviewerUserId: isDecided ? reviewer.id : null,
    reviewerNickName: isDecided ? reviewer.nickname : null,
  }
}
