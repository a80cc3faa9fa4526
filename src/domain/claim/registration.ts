import { toPhotoList } from '@/domain/form/normalize'
import type { FormRecord } from '@/domain/form/record'
import type { Payment } from '@/domain/handover/types'
import { sumOf, type Amount, type MaybeId } from '@/domain/values'
import type { SettlementForm } from './settlement'

const PAY_TYPE_CASH = 1

/** A settlement of many approved records at once. */
export interface RegistrationForm extends SettlementForm {
  pickUpIds: MaybeId[]
  returnIds: MaybeId[]
  commissionIds: MaybeId[]
  reimbursementIds: MaybeId[]
  expenseIds: MaybeId[]
  paymentVoucher: string[]
  receiptVoucher: string[]
  /** What the claims come to; `totalMoney` is the cash to hand in. */
  getMoney: number
}

/** An approved record, or one cash payment of it, that a registration can tick. */
export interface RegistrationEntry {
  id: MaybeId
  orderId: FormRecord['orderId']
  money: Amount | undefined
  checked: boolean
}

export type RegistrationSource = 'pickUp' | 'return' | 'commission' | 'expense' | 'reimbursement'

export type RegistrationEntries = Record<RegistrationSource, RegistrationEntry[]>

export const blankRegistration = (): RegistrationForm => ({
  id: null,
  pickUpIds: [],
  returnIds: [],
  commissionIds: [],
  reimbursementIds: [],
  expenseIds: [],
  paymentVoucher: [],
  receiptVoucher: [],
  totalMoney: 0,
  getMoney: 0,
})

/** `formRecordNormaliser` does not know the two proofs as lists. */
export function shapeRegistration(record: RegistrationForm) {
  record.paymentVoucher = toPhotoList(record.paymentVoucher)
  record.receiptVoucher = toPhotoList(record.receiptVoucher)
}

export const entryOf = ({ id, orderId }: FormRecord, money: Amount | undefined): RegistrationEntry => ({
  id,
  orderId,
  money,
  checked: true,
})

/** One entry for each cash payment of a handover. */
export const cashEntries = (record: FormRecord & Pick<Payment, 'payDetails'>) =>
  record.payDetails
    .filter(({ payType }) => Number(payType) === PAY_TYPE_CASH)
    .map(({ amount }) => entryOf(record, amount))

/** The fields of a registration that follow from its ticks. */
export function tickedFields(entries: RegistrationEntries) {
  const ticked = (source: RegistrationSource) => entries[source].filter(({ checked }) => checked)
  const ids = (source: RegistrationSource) => ticked(source).map(({ id }) => id)
  const sum = (...sources: RegistrationSource[]) => sumOf(sources.flatMap(ticked), ({ money }) => money)
  return {
    pickUpIds: ids('pickUp'),
    returnIds: ids('return'),
    commissionIds: ids('commission'),
    reimbursementIds: ids('reimbursement'),
    expenseIds: ids('expense'),
    totalMoney: sum('pickUp', 'return'),
    getMoney: sum('commission', 'expense', 'reimbursement'),
  }
}
