import { required, type Check } from '@/domain/checks'
import type { FormRecord } from '@/domain/form/record'
import { badNumberText } from '@/domain/numberText'
import type { Amount } from '@/domain/values'
import { t } from '@/locales'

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
  { fails: (form) => !form.carId, text: () => t('car_condition.toast_car_number'), anchor: 'car' },
  { ...required('fineMoney', () => t('ticket.toast_money')), anchor: 'fineMoney' },
  {
    fails: ({ fineMoney }) => typeof fineMoney === 'string' && !/^\d+$/.test(fineMoney),
    text: () => badNumberText(t('common.money')),
    anchor: 'fineMoney',
  },
  { ...required('finePhoto', () => t('ticket.toast_photo')), anchor: 'finePhoto' },
]
