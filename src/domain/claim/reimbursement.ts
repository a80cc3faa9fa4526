import type { FormRecord } from '@/domain/form/record'
import { sumOf, type Amount } from '@/domain/values'

export interface ReimbursementForm extends FormRecord {
  /** The task that was served: "1" pick-up, "2" return. */
  type?: string | null
  ticketMoney?: Amount
  ticketPhoto: string[]
  oilMoney?: Amount
  oilPhoto: string[]
  parkingMoney?: Amount
  parkingPhoto: string[]
  otherMoney?: Amount
  otherPhoto: string[]
  otherRemark?: string | null
}

export const reimbursementTotal = (form: ReimbursementForm) =>
  sumOf([form.ticketMoney, form.oilMoney, form.parkingMoney, form.otherMoney], (amount) => amount)
