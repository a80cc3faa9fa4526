import { onlyIf, required, type Check } from '@/domain/checks'
import { isLocationComplete } from '@/domain/geo/location'
import { tr } from '@/locales'
import { getSettlementGapText } from './correction'
import { sumEquipment } from './equipment'
import { payChecks } from './payment'
import { isBefore } from './pickUp'
import { discountCheck } from './pricing'
import type { PickUpForm } from './types'

const withEtcCard = (check: Check<PickUpForm>) => onlyIf((form) => form.isNeedEtc === 1, check)

const sharedChecks: Check<PickUpForm>[] = [
  required('documents', () => tr('请上传行驶证件')),
  required('vehicle', () => tr('请选择车辆现状')),
  required('photo', () => tr('请上传车辆照片')),
  required('isFullOil', () => tr('请选择是否满油')),
  required('glassPhoto', () => tr('请上传玻璃照片')),
  required('isNeedEtc', () => '请选择是否需要ETC卡'),
  withEtcCard(required('etcNumber', () => '请选择ETC卡号')),
  withEtcCard(required('etcCardPhoto', () => '请上传ETC卡照片')),
  required('oilPhoto', () => tr('请上传油表照片')),
  payChecks.payType,
]

/** The office may move the order's end before a billing start that stays, and every day would be free. */
const startsBeforeItsEnd: Check<PickUpForm> = {
  fails: (form) => !!form.pickUpTime && !isBefore(form.pickUpTime, form.returnTime),
  text: () => tr('计费开始时间不能等于大于计费结束时间'),
  anchor: 'pickUpTime',
}

export const discountFits = discountCheck<PickUpForm>(sumEquipment)

const signed: Check<PickUpForm> = required('sign', () => tr('客户未签名'))

export const newPickUpChecks: Check<PickUpForm>[] = [
  {
    fails: (form) => !isLocationComplete(form.pickUpLocation, form.latitude, form.longitude),
    text: () => tr('位置信息不完整'),
    anchor: 'pickUpLocation',
  },
  startsBeforeItsEnd,
  ...sharedChecks,
  discountFits,
  payChecks.proof,
  payChecks.sum,
  signed,
]

export const editPickUpChecks: Check<PickUpForm>[] = [
  ...sharedChecks,
  payChecks.proof,
  { ...payChecks.sum, text: getSettlementGapText },
  payChecks.negative,
  signed,
]

export const repricedPickUpChecks: Check<PickUpForm>[] = [
  startsBeforeItsEnd,
  discountFits,
  ...editPickUpChecks,
]
