import type { FormRecord } from '@/domain/form/record'

export interface CommissionForm extends FormRecord {
  /** The task that was served: "1" pick-up, "2" return. */
  type?: string | null
  commissionType: string[]
  commissionMoney?: number | string | null
  commissionPhoto: string[]
}
