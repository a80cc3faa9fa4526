import { sumOf } from '@/domain/values'
import { tr } from '@/locales'

/** Each kind of claim with its settlement type and its two fields in the user's record. */
export const walletKinds = [
  {
    type: 2,
    label: () => tr('个人提成'),
    icon: 'wallet-filled',
    settable: 'settableCommissionMoney',
    inReview: 'commissionMoney',
  },
  {
    type: 3,
    label: () => tr('个人报销'),
    icon: 'list',
    settable: 'settableReimbursementMoney',
    inReview: 'reimbursementMoney',
  },
  {
    type: 1,
    label: () => tr('现金收款'),
    icon: 'wallet',
    settable: 'settableCashMoney',
    inReview: 'cashMoney',
  },
  {
    type: 4,
    label: () => tr('日常报销'),
    icon: 'receipt',
    settable: 'settableExpenseMoney',
    inReview: 'expenseMoney',
  },
] as const

/** Whole yen, halves away from zero. */
export function walletTotal(user: Record<string, unknown>, amounts: 'settable' | 'inReview'): number {
  const sum = sumOf(walletKinds, (kind) => user[kind[amounts]])
  return Math.sign(sum) * Math.round(Math.abs(sum))
}
