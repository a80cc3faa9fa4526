import { filled, required, type Check } from '@/domain/checks'
import { isPayPhotoRequired, negativeShareCheck, sumPayDetails } from '@/domain/handover/payment'
import { toNumber } from '@/domain/values'
import { spaced, t, tr } from '@/locales'
import { isClosing, paymentOf, type AccidentForm } from './accident'
import { carCheck } from './carCheck'

const reportChecks: Check<AccidentForm>[] = [
  filled('orderId', () => tr('请输入订单号')),
  filled('accidentType', () => tr('请选择事故类型')),
  carCheck,
  filled('accidentTime', () => tr('请选择事故发生日期')),
  filled('accidentDescription', () => tr('请输入事故经过')),
  filled('accidentAddress', () => tr('请输入事故发生地址')),
  required('accidentMoney', () => spaced(t('placeholder.input'), t('accident.pay_money'))),
  filled('insuranceType', () => spaced(t('placeholder.select'), t('accident.insurance'))),
  filled('accidentPayType', () => spaced(t('placeholder.select'), t('accident.pay_type'))),
]

const certificateCheck: Check<AccidentForm> = {
  fails: (form) => form.needJianJiShu && form.inspectionCertPhoto.length === 0,
  text: () => tr('勾选"需要见积书"后，请上传车检证'),
  anchor: 'inspectionCertPhoto',
}

const paymentChecks: Check<AccidentForm>[] = [
  {
    fails: (form) => toNumber(form.accidentMoney) > 0 && form.payDetails.length === 0,
    text: () => tr('请选择收款方式'),
    anchor: 'payDetails',
  },
  {
    fails: (form) => isPayPhotoRequired(paymentOf(form)) && form.payPhoto.length === 0,
    text: () => tr('请上传收款凭证'),
    anchor: 'payPhoto',
  },
  {
    fails: ({ payDetails, accidentMoney }) =>
      payDetails.length !== 1 && sumPayDetails(payDetails) !== Math.trunc(toNumber(accidentMoney)),
    text: () => tr('付款金额与收款金额不一致'),
    anchor: 'payDetails',
  },
  negativeShareCheck,
]

/** `isAdvanced`: estimates are switched on. A report that is being closed is not checked again. */
export const accidentChecks = (form: AccidentForm, isAdvanced: boolean) =>
  isClosing(form) ? [] : [...reportChecks, ...(isAdvanced ? [certificateCheck] : []), ...paymentChecks]
