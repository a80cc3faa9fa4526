/*
 * Adds up the money columns of statistics rows into labelled totals, split into revenue and
 * expenditure. Two tables pair each column with its label, and moneyTotals walks both in the same
 * way.
 */
import { formatNumberWithCommas } from '@/domain/format'
import { sumOf, toRecord } from '@/domain/values'
import { t, tr } from '@/locales'

/**
 * The keys must match the members of a row, and their order is the order of the totals. Labels are
 * functions, so they are looked up whenever totals are built, not once at loading.
 */
const revenue = {
  totalMoney: () => t('statistics.amount_due'),
  discountMoney: () => tr('申请总金额'),
  cashMoney: () => tr('现金金额'),
  qrMoney: () => tr('QR金额'),
  ipadMoney: () => tr('信用卡金额'),
  wechatMoney: () => tr('微信金额'),
  alipayMoney: () => tr('支付宝金额'),
  debtMoney: () => tr('客户欠款金额'),
  accidentMoney: () => tr('事故金额'),
  fineMoney: () => tr('罚单金额'),
  koreaMoney: () => tr('韩国金额'),
}

const expenditure = {
  expenseMoney: () => tr('日常报销'),
  commissionMoney: () => tr('个人提成金额'),
  reimbursementMoney: () => tr('订单报销金额'),
}

/** In yen. A row carries only the amounts that it has. */
export type MoneyStatisticsRow = Partial<
  Record<keyof typeof revenue | keyof typeof expenditure, number | null>
>

export interface MoneyTotal {
  field: string
  label: string
  /** Missing until the rows have arrived. */
  text?: string
}

/**
 * Without rows the labels still come back, with no text.
 */
export function moneyTotals(rows?: readonly (MoneyStatisticsRow | null)[]) {
  const totalsOf = (amounts: Record<string, () => string>): MoneyTotal[] =>
    Object.entries(amounts).map(([field, label]) => ({
      field,
      label: label(),
      text: rows && String(formatNumberWithCommas(sumOf(rows, (row) => toRecord(row)[field]))),
    }))
  return { revenue: totalsOf(revenue), expenditure: totalsOf(expenditure) }
}
