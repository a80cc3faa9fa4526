/*
 * Holds the state of a refund claim, the pay types it may use and the checks it must pass before
 * `buildRefundBody` makes it ready to send. The amount may be text while it is edited and becomes
 * a number only in the body.
 */
import { filled, required, unlessFiled, type Check } from '@/domain/checks'
import { Enums } from '@/domain/enums'
import { bilingual } from '@/domain/enums/bilingual'
import type { FormRecord } from '@/domain/form/record'
import { PAY_TYPE_DEBT } from '@/domain/handover/payment'
import { toNumber, type Amount, type Id } from '@/domain/values'
import { tr } from '@/locales'

export interface RefundForm extends FormRecord {
  operUserId?: Id | null
  totalMoney: Amount
  /** A pay type. */
  refundType: number | null
  refundReason: string | null
  refundPhoto: string[]
}

export const blankRefund = (operator: { nick: string; userId: Id }): RefundForm => ({
  id: null,
  orderId: null,
  carId: null,
  carNumber: null,
  nickName: operator.nick,
  operUserId: operator.userId,
  totalMoney: null,
  refundType: null,
  refundReason: null,
  refundPhoto: [],
  remark: null,
})

/**
 * Worked out anew on each call; debt is left out as a way to pay money back.
 */
export const refundMethods = () =>
  Enums.PayTypeItemEnum.data
    .filter(({ payType }) => payType !== PAY_TYPE_DEBT)
    .map(({ payType, label }) => ({ value: payType, label: bilingual(label) }))

export const refundChecks: Check<RefundForm>[] = [
  required('orderId', () => tr('请输入订单号')),
  unlessFiled('totalMoney', {
    // A missing amount fails here as well, so it needs no `required`. A filed amount left
    // unchanged skips this test, even a 0.
    fails: (form) => toNumber(form.totalMoney) <= 0,
    text: () => tr('请输入正确的退款金额'),
    anchor: 'totalMoney',
  }),
  filled('refundType', () => tr('请选择退款方式')),
  required('refundReason', () => tr('请输入退款原因')),
  required('refundPhoto', () => tr('请上传退款凭证')),
]

/**
 * Returns a copy, so the form under edit keeps the amount as typed.
 */
export const buildRefundBody = (form: RefundForm): RefundForm => ({
  ...form,
  totalMoney: toNumber(form.totalMoney),
})
