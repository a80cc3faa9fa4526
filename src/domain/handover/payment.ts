import { onlyIf, required, type Check } from '@/domain/checks'
import { numberText } from '@/domain/numberText'
import { exact, isBlank, sumOf, toNumber, type Amount } from '@/domain/values'
import { tr } from '@/locales'
import type { PayDetail, Payment } from './types'

/** The pay type of money that the customer still owes. */
export const PAY_TYPE_DEBT = 6

/** An amount as a number; empty, unreadable and negative ones are 0. */
export const getPayAmountNumber = (amount: unknown): number => Math.max(toNumber(amount), 0)

/** What is typed becomes an amount as soon as it reads as a number. Other text stays, for its field to refuse. */
export function normalizeTypedAmount(typed: Amount): Amount {
  const text = numberText(typed)
  return text ? getPayAmountNumber(text) : typed
}

export const sumPayDetails = (entries: readonly PayDetail[]): number =>
  sumOf(entries, ({ amount }) => getPayAmountNumber(amount))

interface Split {
  totalMoney: Amount
  payDetails: PayDetail[]
}

const sharesOf = ({ payDetails }: Split) =>
  JSON.stringify(
    payDetails.map(({ payType, amount }) => [payType, isBlank(amount) ? null : toNumber(amount)]),
  )

/** Whether the money still is what a record was filed with. It then stands, also when it does not come to the total. */
export const isAsFiled = (form: Split, filed?: Split | null): boolean =>
  !!filed && toNumber(form.totalMoney) === toNumber(filed.totalMoney) && sharesOf(form) === sharesOf(filed)

/** The entries as sent: a single pay type takes the total unless it stands as filed, several carry what their rows show. */
export function buildSubmitPayDetails(form: Split, filed?: Split | null): PayDetail[] {
  const entries = form.payDetails.map(({ isAutoFilled: _auto, isTyped: _typed, ...entry }) => entry)
  const [lone, ...others] = entries
  if (!lone || others.length > 0 || isAsFiled(form, filed)) return entries
  return [{ ...lone, amount: form.totalMoney || 0 }]
}

/** Positive: still to collect. Negative: to refund. */
export const getSettlementDiffMoney = (form: Split): number =>
  exact(toNumber(form.totalMoney) - sumPayDetails(buildSubmitPayDetails(form)))

const isPaymentRequired = ({ totalMoney }: Split): boolean => toNumber(totalMoney) > 0

export const isPayPhotoRequired = (form: Split): boolean =>
  isPaymentRequired(form) && form.payDetails.some(({ payType }) => payType !== PAY_TYPE_DEBT)

/** Today's rules are not held against money that was filed before. */
const forNewMoney = (check: Check<Payment>) => onlyIf((form, filed) => !isAsFiled(form, filed), check)

/** Every form that takes money places these among its own checks, in its own order. */
export const payChecks = {
  payType: forNewMoney({
    fails: (form) => isPaymentRequired(form) && form.payDetails.length === 0,
    text: () => tr('请选择支付方式'),
    anchor: 'payDetails',
  }),
  proof: onlyIf<Payment>(
    isPayPhotoRequired,
    required('payPhoto', () => tr('请上传收款凭证')),
  ),
  sum: forNewMoney({
    fails: (form) => getSettlementDiffMoney(form) !== 0,
    text: () => tr('收款金额与总金额不一致'),
    anchor: 'payDetails',
  }),
  /** For amounts that are typed freely: the sum passes over a negative one, which would be posted all the same. */
  negative: forNewMoney({
    fails: ({ payDetails }) => payDetails.length > 1 && payDetails.some(({ amount }) => toNumber(amount) < 0),
    text: () => tr('收款金额不能为负数'),
    anchor: 'payDetails',
  }),
} satisfies Record<string, Check<Payment>>
