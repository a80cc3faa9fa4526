import type { FormRecord } from '@/domain/form/record'
import type { Amount } from '@/domain/values'

export interface FineForm extends FormRecord {
  fineMoney?: Amount
  finePhoto: string[]
}
