/*
 * The check that a form has its `carId`, shared by accident reports and maintenance.
 */
import { filled } from '@/domain/checks'
import type { FormRecord } from '@/domain/form/record'
import { t } from '@/locales'

export const carCheck = filled<FormRecord>('carId', () => t('car_condition.toast_car_number'))
