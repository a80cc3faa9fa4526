import { toPhotoList } from '@/domain/form/normalize'
import type { FormRecord } from '@/domain/form/record'
import type { CarTreeRow } from '@/domain/lookups'
import { toNumber, toText, type MaybeId } from '@/domain/values'
import { t, tr } from '@/locales'
import { unanswered, type Answer } from './answers'

export const carConfigItems = [
  { field: 'carMultilingualNavigation', label: () => t('car_config_item.language') },
  { field: 'carBluetooth', label: () => t('car_config_item.bluetooth') },
  { field: 'carWd', label: () => t('car_config_item.wd') },
  { field: 'carReverseImage', label: () => t('car_config_item.reverse') },
  { field: 'carHybrid', label: () => t('car_config_item.hybrid') },
  { field: 'carSpareTire', label: () => t('car_config_item.spare_tire') },
] as const

export const carPhotoGroups = [
  { field: 'carPhoto', label: () => tr('车辆四周照片') },
  { field: 'carInteriorPhoto', label: () => tr('车辆内饰照片') },
  { field: 'carNameplatePhoto', label: () => tr('车辆铭牌照片') },
] as const

type ConfigItem = (typeof carConfigItems)[number]['field']
type Figure = number | string | null

/** The standing condition and equipment of a car, which has at most one such record. */
export interface ConditionRecord extends FormRecord, Record<ConfigItem, Answer> {
  /** The name of the store that the car belongs to. */
  keyLocal: string | null
  carTyre: number | null
  carTyreSize: string | null
  /** The address of the vehicle inspection certificate, a PDF. */
  cert: string | null
  /** Stars, from 0 to 5. */
  carScore: number
  carYear: Figure
  carKilometrage: Figure
  passengerQuantity: Figure
  carPhoto: string[]
  carInteriorPhoto: string[]
  carNameplatePhoto: string[]
  keyPhoto: string[]
}

export const blankCondition = (): ConditionRecord => ({
  id: null,
  carId: null,
  carNumber: null,
  keyLocal: null,
  carTyre: null,
  carTyreSize: null,
  cert: null,
  carScore: 0,
  carYear: null,
  carKilometrage: null,
  passengerQuantity: null,
  carPhoto: [],
  carInteriorPhoto: [],
  carNameplatePhoto: [],
  ...unanswered(carConfigItems),
  keyPhoto: [],
  remark: null,
})

/** `formRecordNormaliser` knows only two of the four photo fields as lists. */
export const shapeCondition = (record: ConditionRecord): ConditionRecord => ({
  ...record,
  carScore: toNumber(record.carScore),
  carNameplatePhoto: toPhotoList(record.carNameplatePhoto),
  keyPhoto: toPhotoList(record.keyPhoto),
})

/** The name of the company that owns the car; empty when the list does not tell. */
export function owningCompany(cars: readonly CarTreeRow[], carId: MaybeId) {
  const car = cars.find(({ id }) => toText(id) === toText(carId))
  const names = [car?.companyName, car?.belongCompanyName, car?.carCompanyName]
  return names.find((name) => typeof name === 'string' && name.trim())?.trim() ?? ''
}
