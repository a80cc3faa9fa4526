import { required, type Check } from '@/domain/checks'
import type { FormRecord } from '@/domain/form/record'
import { isBlank } from '@/domain/values'
import { t, tr } from '@/locales'
import type { Answer } from './answers'
import { carCheck } from './carCheck'

export interface ParkingForm extends FormRecord {
  carWaiClear: Answer
  carNeiClear: Answer
  carIsFullOil: Answer
  clearPhoto: string[]
  parkingPhoto: string[]
  parkingAddress: string | null
  latitude: number | null
  longitude: number | null
  location: null
}

export const blankParking = (): ParkingForm => ({
  id: null,
  carId: null,
  carNumber: null,
  carWaiClear: null,
  carNeiClear: null,
  carIsFullOil: null,
  remark: null,
  latitude: null,
  longitude: null,
  parkingAddress: null,
  location: null,
  clearPhoto: [],
  parkingPhoto: [],
})

export const carStatusItems = [
  { field: 'carWaiClear', label: () => tr('外清扫(外拭き)') },
  { field: 'carNeiClear', label: () => tr('内清扫(インナークリーニング)') },
  { field: 'carIsFullOil', label: () => tr('是否满油(油がたっぷり入っているかどうか)') },
] as const

export const parkingChecks: Check<ParkingForm>[] = [
  carCheck,
  {
    fails: (form) => carStatusItems.some(({ field }) => isBlank(form[field])),
    text: () => t('parking.toast_status'),
    anchor: 'condition',
  },
  required('clearPhoto', () => t('parking.wash_photo')),
  required('parkingPhoto', () => t('parking.pull_up_photo')),
]
