import { exact, isBlank, type Amount } from '@/domain/values'
import { getPayAmountNumber, normalizeTypedAmount, sumPayDetails } from './payment'
import type { PayDetail } from './types'

/** How a form spreads its total over the chosen pay types, in the order of choice. Every step answers new rows. */
export interface PaySplitRules {
  togglePayType(rows: PayDetail[], row: PayDetail, total: number): PayDetail[]
  handlePayAmountInput(rows: PayDetail[], payType: number, typed: string, total: number): PayDetail[]
  followTotal(rows: PayDetail[], total: number): PayDetail[]
}

const isChosen = (rows: PayDetail[], payType: number) => rows.some((row) => row.payType === payType)

const without = (rows: PayDetail[], ...payTypes: number[]) =>
  rows.filter((row) => !payTypes.includes(row.payType))

const setPayTypeAmount = (rows: PayDetail[], payType: number, amount: Amount) =>
  rows.map((row) => (row.payType === payType ? { ...row, amount } : row))

const findAutoFilled = (rows: PayDetail[]) => rows.find(({ isAutoFilled }) => isAutoFilled)

const leftOver = (total: number, rows: PayDetail[]) => Math.max(exact(total - sumPayDetails(rows)), 0)

interface AutoSplitOptions {
  /** An amount of 0 shows as an empty field. */
  zeroIsEmpty?: boolean
  /** The rows were filed before. A lone one keeps its amount; whether that still goes out is decided when the form is sent. */
  isFiled?: boolean
  /** The money has been taken already, so only the user moves it: a new total leaves the rows alone. */
  keepsCollected?: boolean
}

/**
 * One row takes whatever the others leave of the total: the one chosen last, for as long as it is chosen. Only when the
 * user types into that row does another take its place: an empty one first, and one that he has typed only when there is
 * no other. So a key changes the row that it is typed in and the one that takes the remainder, never a third, and no typed
 * amount can push the sum past the total.
 */
export function autoPaySplit(options: AutoSplitOptions = {}): PaySplitRules {
  const { zeroIsEmpty, keepsCollected, isFiled = keepsCollected } = options

  function toAmount(value: Amount) {
    const amount = normalizeTypedAmount(value)
    return isBlank(amount) || (zeroIsEmpty && amount === 0) ? '' : amount
  }

  const isPayAmountEmpty = ({ amount }: PayDetail) => toAmount(amount) === ''

  function resolveAutoPayType(rows: PayDetail[], edited: number) {
    const rank = (row: PayDetail) => (row.isTyped ? 2 : 0) + (isPayAmountEmpty(row) ? 0 : 1)
    const others = without(rows, edited).sort((a, b) => rank(a) - rank(b) || a.payType - b.payType)
    return (findAutoFilled(others) ?? others[0])?.payType ?? edited
  }

  function fillRemainder(rows: PayDetail[], autoFillPayType: number, total: number) {
    const remainder = toAmount(leftOver(total, without(rows, autoFillPayType)))
    return setPayTypeAmount(rows, autoFillPayType, remainder).map((row) => ({
      ...row,
      isAutoFilled: row.payType === autoFillPayType,
    }))
  }

  return {
    togglePayType(rows, row, total) {
      if (!isChosen(rows, row.payType)) {
        const others = rows.map((other) =>
          other.isAutoFilled ? { ...other, amount: '', isTyped: false } : other,
        )
        return fillRemainder([...others, row], row.payType, total)
      }
      const left = without(rows, row.payType)
      const heirs = left.length === 1 && !isFiled ? left : left.filter(isPayAmountEmpty)
      const next = findAutoFilled(left) ?? (heirs.length === 1 ? heirs[0] : undefined)
      return next ? fillRemainder(left, next.payType, total) : left
    },

    handlePayAmountInput(rows, payType, typed, total) {
      const autoFillPayType = resolveAutoPayType(rows, payType)
      // What has been taken may be typed before there is a total.
      const cap = total > 0 ? leftOver(total, without(rows, payType, autoFillPayType)) : Infinity
      const amount = toAmount(getPayAmountNumber(typed) > cap ? cap : typed)
      const isTyped = typed !== '' && amount === toAmount(typed)
      const typedRows = rows.map((row) => (row.payType === payType ? { ...row, amount, isTyped } : row))
      return fillRemainder(typedRows, autoFillPayType, total)
    },

    followTotal(rows, total) {
      const auto = findAutoFilled(rows)
      return auto && !keepsCollected ? fillRemainder(rows, auto.payType, total) : rows
    },
  }
}

/** Amounts are typed freely, kept as text, and compared with the total only when the form is sent. */
export const simplePaySplit: PaySplitRules = {
  togglePayType(rows, row, total) {
    if (isChosen(rows, row.payType)) return without(rows, row.payType)
    // A lone pay type that stood for the whole total gives way to a second. One that was filed with a part keeps it.
    const givesWay = rows.length === 1 && sumPayDetails(rows) >= total
    const kept = givesWay ? rows.map((entry) => ({ ...entry, amount: '' })) : rows
    return [...kept, { ...row, amount: '' }]
  },

  handlePayAmountInput: setPayTypeAmount,

  followTotal: (rows) => rows,
}
