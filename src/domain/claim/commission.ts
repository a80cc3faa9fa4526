/*
 * Holds the state of a commission claim, the ticking of its types and the checks it must pass.
 * Ticking, labels and the photo rule all ask `hasCommissionType`, which compares types as text, so
 * a stored 4 and a ticked "4" count as the same.
 */
import { onlyIf, required, type Check } from '@/domain/checks'
import { Enums } from '@/domain/enums'
import type { FormRecord } from '@/domain/form/record'
import { toText, type Amount } from '@/domain/values'
import { tr } from '@/locales'

export interface CommissionForm extends FormRecord {
  /** The task that was served: "1" pick-up, "2" return. */
  type?: string | null
  /** In the order ticked. */
  commissionType: string[]
  commissionMoney?: Amount
  commissionPhoto: string[]
}

export const blankCommission = (now: string): CommissionForm => ({
  id: null,
  type: null,
  orderId: null,
  carId: null,
  carNumber: null,
  commissionMoney: null,
  createTime: now,
  commissionType: [],
  commissionPhoto: [],
  remark: null,
})

/**
 * Either one makes `commissionPhoto` compulsory.
 */
const WASHING_TYPES = ['4', '5']

/** A stored record may hold its types as numbers. */
export const hasCommissionType = ({ commissionType }: CommissionForm, type: string) =>
  commissionType.map(toText).includes(type)

/**
 * Puts a new list on the form instead of altering the old one. Unticking "4" also removes a stored
 * number 4 and any repeats.
 */
export function toggleCommissionType(form: CommissionForm, type: string) {
  form.commissionType = hasCommissionType(form, type)
    ? form.commissionType.filter((chosen) => toText(chosen) !== type)
    : [...form.commissionType, type]
}

/**
 * A type that the table lacks gets no label.
 */
export const commissionTypeLabels = (form: CommissionForm) =>
  Enums.commissionTypeItem.data
    .filter(({ value }) => hasCommissionType(form, value))
    .map(({ label }) => label)

export const needsWashProof = (form: CommissionForm) =>
  WASHING_TYPES.some((type) => hasCommissionType(form, type))

/**
 * The order decides which text is shown: ["5"] without a photo stops at the photo even if the
 * amount is missing too.
 */
export const commissionChecks: Check<CommissionForm>[] = [
  required('orderId', () => tr('请选择订单号')),
  required('commissionType', () => tr('请选择订单类型')),
  onlyIf(
    needsWashProof,
    required('commissionPhoto', () => tr('请上传洗车凭证')),
  ),
  required('commissionMoney', () => tr('请填写金额')),
]
