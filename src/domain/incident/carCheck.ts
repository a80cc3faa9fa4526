import type { Check } from '@/domain/checks'
import type { FormRecord } from '@/domain/form/record'
import { t } from '@/locales'

export const carCheck: Check<FormRecord> = {
  fails: (form) => !form.carId,
  text: () => t('car_condition.toast_car_number'),
  anchor: 'car',
}
