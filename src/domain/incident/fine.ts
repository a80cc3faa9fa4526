import { required, type Check } from '@/domain/checks'
import type { FormRecord } from '@/domain/form/record'
import type { Amount } from '@/domain/values'
import { t } from '@/locales'
import { carCheck } from './carCheck'

export interface FineForm extends FormRecord {
  /** When the form was opened; no screen shows it. */
  fineTime: string
  fineMoney: Amount
  finePhoto: string[]
  fineLocation: string | null
  latitude: number | null
  longitude: number | null
}

export const blankFine = (now: string): FineForm => ({
  id: null,
  carId: null,
  carNumber: null,
  remark: null,
  orderId: null,
  fineTime: now,
  fineMoney: null,
  finePhoto: [],
  fineLocation: null,
  latitude: null,
  longitude: null,
})

export const fineChecks: Check<FineForm>[] = [
  carCheck,
  required('fineMoney', () => t('ticket.toast_money')),
  required('finePhoto', () => t('ticket.toast_photo')),
]
