import type { FormRecord } from '@/domain/form/record'
import type { Amount } from '@/domain/values'

export interface CommissionForm extends FormRecord {
  /** The task that was served: "1" pick-up, "2" return. */
  type?: string | null
  commissionType: string[]
  commissionMoney?: Amount
  commissionPhoto: string[]
}
