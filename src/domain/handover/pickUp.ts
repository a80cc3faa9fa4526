import { isBlank, toText } from '@/domain/values'
import { normalizePickUpDetails } from './equipment'
import { buildSubmitPayDetails, normalizePayDetails, sumPayDetails } from './payment'
import { buildCorrectedPayDetails, buildOperationRemark, type Correction } from './settlement'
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

export const blankPickUp = (realPickUpTime: string | null): PickUpForm => ({
  id: null,
  orderId: null,
  carId: null,
  status: null,
  nickName: null,
  createBy: null,
  updateBy: null,
  updateTime: null,
  pickUpTime: null,
  realPickUpTime,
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
export const reopenPickUp = (stored: PickUpForm, now: string): PickUpForm => ({
  ...stored,
  ...setNeedEtc(getNeedEtcValue(stored)),
  realPickUpTime: stored.realPickUpTime || stored.pickUpTime || now,
  pickUpDetails: normalizePickUpDetails(stored.pickUpDetails),
  payDetails: normalizePayDetails(stored.payDetails),
})

const toSentLine = (line: EquipmentItem): EquipmentItem => ({
  equipmentName: line.equipmentName,
  projectType: line.projectType,
  num: line.num,
  valuationType: line.valuationType,
  totalMoney: line.totalMoney,
  money: line.money,
  rentDuration: line.rentDuration,
})

export const buildPickUpBody = (form: PickUpForm): PickUpForm => ({
  ...form,
  ...(form.isNeedEtc === 0 && setNeedEtc(0)),
  realPickUpTime: form.realPickUpTime || form.pickUpTime,
  pickUpDetails: form.pickUpDetails.map(toSentLine),
  payDetails: buildSubmitPayDetails(form),
})

export function buildPickUpUpdateBody(form: PickUpForm, correction: Correction): PickUpForm {
  const { isNeedEtc, ...record } = buildPickUpBody(form)
  const payDetails = buildCorrectedPayDetails(form, correction)
  return {
    ...record,
    payDetails,
    operationRemark: buildOperationRemark(correction, sumPayDetails(payDetails)),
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
