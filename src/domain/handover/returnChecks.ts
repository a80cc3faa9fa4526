import { onlyIf, required, type Check } from '@/domain/checks'
import { isLocationComplete } from '@/domain/geo/location'
import { t, tr } from '@/locales'
import { getPayAmountNumber, payChecks } from './payment'
import { discountCheck } from './pricing'
import { isChargedAsFiled, sumCharges } from './returnCar'
import type { ReturnForm } from './types'

/** Today's rules are not held against charges that were filed before. */
const forNewCharges = (check: Check<ReturnForm>) =>
  onlyIf((form, filed) => !isChargedAsFiled(form, filed), check)

export const discountFits = forNewCharges(discountCheck(sumCharges))

const carChecks: Check<ReturnForm>[] = [
  forNewCharges(
    onlyIf(
      (form) => form.isFullOil === 0,
      required('fuelCosts', () => tr('请输入油费金额')),
    ),
  ),
  forNewCharges({
    fails: (form) => form.returnDetails.some(({ projectMoney }) => getPayAmountNumber(projectMoney) === 0),
    text: () => tr('追加项目金额必须大于0'),
    anchor: 'returnDetails',
  }),
  required('vehicle', () => tr('请选择车辆状况')),
  required('photo', () => t('car_condition.toast_around_photo')),
  required('isFullOil', () => tr('请选择车辆是否满油')),
  required('oilPhoto', () => tr('请上传油表照片')),
  required('carKey', () => tr('请上传车辆钥匙照片')),
  required('wholeCarGlass', () => tr('请选择全车玻璃情况')),
  required('glassPhoto', () => tr('请上传玻璃照片')),
]

const paymentChecks: Check<ReturnForm>[] = [
  discountFits,
  payChecks.payType,
  payChecks.proof,
  payChecks.negative,
  payChecks.sum,
]

export const newReturnChecks: Check<ReturnForm>[] = [
  {
    fails: (form) => !isLocationComplete(form.returnLocation, form.latitude, form.longitude),
    text: () => tr('位置信息不完整'),
    anchor: 'returnLocation',
  },
  ...carChecks,
  ...paymentChecks,
]

export const editReturnChecks: Check<ReturnForm>[] = [
  ...carChecks,
  onlyIf(
    (form) => !!form.etcNumber,
    required('etcCardPhoto', () => tr('请上传ETC卡照片')),
  ),
  ...paymentChecks,
]
