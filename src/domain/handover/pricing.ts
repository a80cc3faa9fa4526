import type { Check } from '@/domain/checks'
import { clockMs, DAY_MS, differenceInDays } from '@/domain/dates'
import { exact, toNumber, toText, type Amount } from '@/domain/values'
import { tr } from '@/locales'
import { getPayAmountNumber } from './payment'
import type { EquipmentItem } from './types'

export interface Durations {
  /** The calendar days that the rental touches. */
  naturalDaysDiff: number
  /** Its length in days of 24 hours, rounded up. */
  daysDiff: number
}

/** A period that lacks an end, or ends before it starts, has no days to charge. */
export function getDurationDiffs(start?: string | null, end?: string | null): Durations {
  const [from, to] = [clockMs(start), clockMs(end)]
  if (!(to >= from)) return { naturalDaysDiff: 0, daysDiff: 0 }
  return {
    naturalDaysDiff: Math.floor(to / DAY_MS) - Math.floor(from / DAY_MS) + 1,
    daysDiff: differenceInDays(start, end),
  }
}

export const isPricedPerDay = (item: EquipmentItem): boolean => toText(item.valuationType) === '0'

/** An empty quantity counts as 1. */
export const quantityOf = ({ num }: EquipmentItem): number => toNumber(num) || 1

/** The one price of an add-on: its row's subtotal, its share of the total and its line as sent. */
export function priceLine(item: EquipmentItem, { naturalDaysDiff, daysDiff }: Durations) {
  const price = exact(toNumber(item.money) * quantityOf(item))
  if (!isPricedPerDay(item)) return { rentDuration: 1, totalMoney: price }
  const rentDuration = toText(item.chargeMode) === '0' ? naturalDaysDiff : daysDiff
  const cap = toNumber(item.upperMoney) || Infinity
  return { rentDuration, totalMoney: Math.min(exact(price * rentDuration), cap) }
}

/** A discount stays as it was typed, and counts only as far as the sum allows. */
export const lessDiscount = (sum: number, discount: Amount): number =>
  Math.max(exact(sum - getPayAmountNumber(discount)), 0)

export const discountCheck = <Form extends { discountMoney: Amount }>(
  sumUp: (form: Form) => number,
): Check<Form> => ({
  fails: (form) => getPayAmountNumber(form.discountMoney) > sumUp(form),
  text: () => tr('申请金额不能超过总金额'),
  anchor: 'discountMoney',
})
