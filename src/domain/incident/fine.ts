import type { FormRecord } from '@/domain/form/record'

export interface FineForm extends FormRecord {
  fineMoney?: number | string | null
  finePhoto: string[]
}
