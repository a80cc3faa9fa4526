/*
 * Puts together the list of checks for an accident report: the facts first, then the certificate
 * when estimates are switched on, then the payment. The payment checks are those of the handover,
 * adapted to read an accident report and partly given other texts. The order matters, because the
 * user is shown the first failure.
 */
import { filled, required, type Check } from '@/domain/checks'
import { payChecks } from '@/domain/handover/payment'
import type { Payment } from '@/domain/handover/types'
import { toNumber } from '@/domain/values'
import { fillIn, t, tr } from '@/locales'
import { isClosing, paymentOf, type AccidentForm } from './accident'
import { carCheck } from './carCheck'

const reportChecks: Check<AccidentForm>[] = [
  filled('orderId', () => tr('请输入订单号')),
  filled('accidentType', () => tr('请选择事故类型')),
  carCheck,
  filled('accidentTime', () => tr('请选择事故发生日期')),
  filled('accidentDescription', () => tr('请输入事故经过')),
  filled('accidentAddress', () => tr('请输入事故发生地址')),
  required('accidentMoney', () => fillIn(tr('请输入{label}'), { label: t('accident.pay_money') })),
  filled('insuranceType', () => fillIn(tr('请选择{label}'), { label: t('accident.insurance') })),
  filled('accidentPayType', () => fillIn(tr('请选择{label}'), { label: t('accident.pay_type') })),
]

/**
 * Asks for the inspection certificate only from a report that needs an estimate.
 */
const certificateCheck: Check<AccidentForm> = {
  fails: (form) => form.needJianJiShu && form.inspectionCertPhoto.length === 0,
  text: () => tr('勾选"需要见积书"后，请上传车检证'),
  anchor: 'inspectionCertPhoto',
}

/** The shared payment rules. They share out only the whole yen of the amount. */
const wholeYen = (form: AccidentForm): Payment => ({
  ...paymentOf(form),
  totalMoney: Math.trunc(toNumber(form.accidentMoney)),
})
/**
 * Lets a check written for a `Payment` run on a report. The spread keeps its other fields, while
 * `fails` and `text` get the converted report, with 5000.5 as 5000.
 */
const withPayment = (check: Check<Payment>): Check<AccidentForm> => ({
  ...check,
  // Without a filed report the empty value is passed on as it is.
  fails: (form, filed) => check.fails(wholeYen(form), filed && wholeYen(filed)),
  text: (form) => check.text(wholeYen(form)),
})

/**
 * The sum comes before the check for negatives, so a report that fails both shows the text about
 * the sum.
 */
const paymentChecks: Check<AccidentForm>[] = [
  withPayment({ ...payChecks.payType, text: () => tr('请选择收款方式') }),
  withPayment(payChecks.proof),
  withPayment({ ...payChecks.sum, text: () => tr('付款金额与收款金额不一致') }),
  withPayment(payChecks.negative),
]

/** `isAdvanced`: estimates are switched on. A report that is being closed is not checked again. */
export const accidentChecks = (form: AccidentForm, isAdvanced: boolean) =>
  isClosing(form) ? [] : [...reportChecks, ...(isAdvanced ? [certificateCheck] : []), ...paymentChecks]
