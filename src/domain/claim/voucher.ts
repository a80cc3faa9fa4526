import { required, type Check } from '@/domain/checks'
import { Enums } from '@/domain/enums'
import { FORM_KINDS } from '@/domain/form/kinds'
import type { FormRecord } from '@/domain/form/record'
import { totalOf } from '@/domain/form/total'
import { buildSubmitPayDetails, payChecks } from '@/domain/handover/payment'
import { ARREARS_ITEM } from '@/domain/handover/returnCar'
import type { Payment, ProjectItem } from '@/domain/handover/types'
import { sumOf, type Id } from '@/domain/values'
import { tr } from '@/locales'

/** Money received for an order outside its handovers. */
export interface VoucherForm extends FormRecord, Payment {
  operUserId?: Id | null
  formType: number
  payVoucherDetails: ProjectItem[]
}

export const blankVoucher = (operator: { nick: string; userId: Id }): VoucherForm => ({
  id: null,
  orderId: null,
  carId: null,
  carNumber: null,
  nickName: operator.nick,
  operUserId: operator.userId,
  formType: FORM_KINDS.voucher.type,
  payVoucherDetails: [],
  totalMoney: 0,
  payDetails: [],
  payPhoto: [],
})

/** Debts are recovered on a return only. */
export const voucherItems: ProjectItem[] = Enums.addProjectItems.data.filter(
  ({ projectType }) => projectType !== ARREARS_ITEM,
)

export const voucherTotal = totalOf<VoucherForm>('totalMoney', ({ payVoucherDetails }) =>
  sumOf(payVoucherDetails, (item) => item.projectMoney),
)

const withTotal = (form: VoucherForm, filed?: VoucherForm | null): VoucherForm => ({
  ...form,
  totalMoney: voucherTotal(form, filed),
})

export function buildVoucherBody(form: VoucherForm, filed?: VoucherForm | null): VoucherForm {
  const totalled = withTotal(form, filed)
  return { ...totalled, payDetails: buildSubmitPayDetails(totalled, filed) }
}

export const voucherChecks: Check<VoucherForm>[] = [
  required('orderId', () => tr('请输入订单号')),
  { ...payChecks.sum, fails: (form, filed) => payChecks.sum.fails(withTotal(form, filed), filed) },
  payChecks.negative,
]
