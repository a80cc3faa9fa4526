import { isBlank, toText } from '@/domain/values'
import { buildOperationRemark } from './correction'
import { normalizePickUpDetails } from './equipment'
import { buildSubmitPayDetails, getPayAmountNumber, sumPayDetails } from './payment'
import { quantityOf } from './pricing'
import type { EquipmentItem, PickUpForm } from './types'

export const PICK_UP_PHOTO_FIELDS = [
  'documents',
  'photo',
  'vehicleHarmPhoto',
  'tireChassis',
  'glassPhoto',
  'etcCardPhoto',
  'oilPhoto',
  'payPhoto',
] as const

export const blankPickUp = (): PickUpForm => ({
  id: null,
  orderId: null,
  carId: null,
  status: null,
  nickName: null,
  createBy: null,
  updateBy: null,
  updateTime: null,
  pickUpTime: null,
  realPickUpTime: null,
  returnTime: null,
  pickUpLocation: null,
  latitude: null,
  longitude: null,
  documents: [],
  vehicle: null,
  photo: [],
  vehicleHarmPhoto: [],
  tireChassis: [],
  wholeCarGlass: 0,
  glassPhoto: [],
  isNeedEtc: null,
  etcNumber: null,
  etcCardPhoto: [],
  isFullOil: null,
  oilPhoto: [],
  oilGunColor: null,
  pickUpDetails: [],
  discountMoney: 0,
  totalMoney: 0,
  payType: null,
  payDetails: [],
  payPhoto: [],
  remark: null,
  contract: null,
  sign: null,
  signTwo: null,
})

function getNeedEtcValue({ isNeedEtc, etcNumber, etcCardPhoto }: PickUpForm) {
  if (['0', '1'].includes(toText(isNeedEtc))) return Number(isNeedEtc)
  return etcNumber || etcCardPhoto.length > 0 ? 1 : null
}

/** The fields that follow from an answer to the ETC question: without a card there is no number or photo. */
export const setNeedEtc = (isNeedEtc: number | null): Partial<PickUpForm> =>
  isNeedEtc === 0 ? { isNeedEtc, etcNumber: '', etcCardPhoto: [] } : { isNeedEtc }

/** Makes a stored record or a draft fit to be edited. */
export const reopenPickUp = (saved: PickUpForm): PickUpForm => ({
  ...saved,
  ...setNeedEtc(getNeedEtcValue(saved)),
  pickUpDetails: normalizePickUpDetails(saved.pickUpDetails),
})

const toSentLine = (line: EquipmentItem): EquipmentItem => ({
  equipmentName: line.equipmentName,
  projectType: line.projectType,
  num: quantityOf(line),
  valuationType: line.valuationType,
  totalMoney: line.totalMoney,
  money: line.money,
  rentDuration: line.rentDuration,
})

export const buildPickUpBody = (form: PickUpForm, filed?: PickUpForm | null): PickUpForm => ({
  ...form,
  ...(form.isNeedEtc === 0 && setNeedEtc(0)),
  pickUpDetails: form.pickUpDetails.map(toSentLine),
  discountMoney: getPayAmountNumber(form.discountMoney),
  payDetails: buildSubmitPayDetails(form, filed),
})

/** A correction of the `filed` record. */
export interface Correction {
  filed: PickUpForm
  /** Nothing that its price rests on has been changed. */
  isPriceAsFiled: boolean
  syncRemark: string
}

export function buildPickUpUpdateBody(form: PickUpForm, { filed, isPriceAsFiled, syncRemark }: Correction) {
  const record = buildPickUpBody(form, filed)
  return {
    ...record,
    // Not sent: the card itself tells.
    isNeedEtc: undefined,
    ...(isPriceAsFiled && { pickUpDetails: filed.pickUpDetails }),
    operationRemark: buildOperationRemark(
      syncRemark,
      sumPayDetails(filed.payDetails),
      sumPayDetails(record.payDetails),
    ),
  }
}

/** These two places count as one. */
const SAME_PLACE_IDS = ['13', '15']

export function isReturnedElsewhere(order: { getAddressId?: unknown; returnAddressId?: unknown }): boolean {
  const places = [toText(order.getAddressId), toText(order.returnAddressId)]
  return places[0] !== places[1] && !places.every((place) => SAME_PLACE_IDS.includes(place))
}

/** Both are zero-padded local times, so text order is time order. Without a limit any time will do. */
export const isBefore = (time: string, limit?: string | null): boolean => isBlank(limit) || time < limit
