import { onlyIf, required, type Check } from '@/domain/checks'
import { exact, isBlank, sumOf, toNumber } from '@/domain/values'
import { tr } from '@/locales'
import type { PayDetail, Payment } from './types'

/** The pay type of money that the customer still owes. */
export const PAY_TYPE_DEBT = 6

/** An amount as a number; empty, unreadable and negative ones are 0. */
export const getPayAmountNumber = (amount: unknown): number => Math.max(toNumber(amount), 0)

export const sumPayDetails = (entries: readonly PayDetail[]): number =>
  sumOf(entries, ({ amount }) => getPayAmountNumber(amount))

/** One entry a key, the later one in the earlier one's place; entries without a key all stay. */
export function lastPerKey<Entry>(entries: readonly Entry[], keyOf: (entry: Entry) => string): Entry[] {
  return [...new Map(entries.map((entry, index) => [keyOf(entry) || index, entry])).values()]
}

/** The server may send a pay type as text. */
export const withNumericPayType = (entry: PayDetail): PayDetail =>
  isBlank(entry.payType) ? entry : { ...entry, payType: Number(entry.payType) }

/** One entry a pay type, with all that was taken by it. */
export function normalizePayDetails(entries: readonly PayDetail[]): PayDetail[] {
  const rows = entries.map(withNumericPayType)
  return lastPerKey(rows, ({ payType }) => String(payType ?? '')).map((entry) => {
    const same = rows.filter(({ payType }) => !isBlank(payType) && payType === entry.payType)
    return same.length > 1 ? { ...entry, amount: sumOf(same, ({ amount }) => amount) } : entry
  })
}

type Split = Pick<Payment, 'totalMoney' | 'payDetails'>

const sharesOf = ({ payDetails }: Split) =>
  JSON.stringify(payDetails.map(({ payType, amount }) => [Number(payType), toNumber(amount)]))

/**
 * Whether the money still is what a record was filed with. It then stands, also when it does not come to the total.
 * A pay type without an amount does not: it is still open.
 */
export const isAsFiled = (form: Split, filed?: Split | null): boolean =>
  !!filed &&
  toNumber(form.totalMoney) === toNumber(filed.totalMoney) &&
  sharesOf(form) === sharesOf(filed) &&
  form.payDetails.every(({ amount }) => !isBlank(amount))

/** The entries as sent: a single pay type takes the total unless it stands as filed, several carry what their rows show. */
export const buildSubmitPayDetails = (form: Split, filed?: Split | null): PayDetail[] =>
  form.payDetails.map((entry, _, { length }) => ({
    ...entry,
    amount: length === 1 && !isAsFiled(form, filed) ? toNumber(form.totalMoney) : entry.amount,
  }))

const getCurrentPayTotalMoney = (form: Split): number => sumPayDetails(buildSubmitPayDetails(form))

/** Positive: still to collect. Negative: to refund. */
export const getSettlementDiffMoney = (form: Split): number =>
  exact(toNumber(form.totalMoney) - getCurrentPayTotalMoney(form))

const isPaymentRequired = ({ totalMoney }: Split): boolean => toNumber(totalMoney) > 0

export const isPayPhotoRequired = (form: Split): boolean =>
  isPaymentRequired(form) && form.payDetails.some(({ payType }) => Number(payType) !== PAY_TYPE_DEBT)

/** For a split that is typed freely: the sum passes over a negative share, which would be posted all the same. */
export const negativeShareCheck: Check<Pick<Payment, 'payDetails'>> = {
  fails: ({ payDetails }) => payDetails.length > 1 && payDetails.some(({ amount }) => toNumber(amount) < 0),
  text: () => tr('收款金额不能为负数'),
  anchor: 'payDetails',
}

/** Every form that takes money places these among its own checks, in its own order. */
export const payChecks = {
  payType: {
    fails: (form) => isPaymentRequired(form) && form.payDetails.length === 0,
    text: () => tr('请选择支付方式'),
    anchor: 'payDetails',
  },
  proof: onlyIf<Payment>(
    isPayPhotoRequired,
    required('payPhoto', () => tr('请上传收款凭证')),
  ),
  sum: {
    fails: (form) => getSettlementDiffMoney(form) !== 0,
    text: () => tr('收款金额与总金额不一致'),
    anchor: 'payDetails',
  },
} satisfies Record<string, Check<Payment>>
