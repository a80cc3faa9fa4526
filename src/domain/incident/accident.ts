import type { FormRecord } from '@/domain/form/record'
import type { Amount } from '@/domain/values'
import { t } from '@/locales'

export interface AccidentForm extends FormRecord {
  accidentTime?: string
  accidentAddress?: string | null
  accidentDescription?: string | null
  driverPhoto: string[]
  vehiclePhoto: string[]
  insuranceType?: number | null
  accidentPayType?: number | null
  accidentMoney?: Amount
  // Older reports split the amount over these three.
  cashMoney?: number | null
  qrMoney?: number | null
  ipadMoney?: number | null
}

export const insuranceItems = () => [
  { value: 1, label: t('insurance_type_items.basic') },
  { value: 2, label: t('insurance_type_items.platform_all') },
  { value: 3, label: t('insurance_type_items.company_all') },
  { value: 4, label: t('insurance_type_items.company_noc') },
]

export const payTypeItem = () => [
  { value: 1, label: t('pay_type_items.full_pay') },
  { value: 2, label: t('pay_type_items.advance_pay') },
  { value: 3, label: t('pay_type_items.non_pay') },
]
