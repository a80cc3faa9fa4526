import { exact, isBlank, type Amount } from '@/domain/values'
import { getPayAmountNumber, sumPayDetails } from './payment'
import type { PayDetail } from './types'

/** The chosen pay types in the order of choice. An amount lives in its row and nowhere else. */
export interface PaySplit {
  rows: PayDetail[]
  /** The pay type that receives whatever the others leave of the total. */
  autoFillPayType: number | null
  /** What a record was filed with. Until the user changes a row, it stands whenever the total does. */
  filed?: { rows: PayDetail[]; total: number }
}

/** How a form spreads its total over pay types. Every step answers a new split. */
export interface PaySplitRules {
  /** Takes up the entries of a record or a draft. */
  open(rows: PayDetail[], total: number): PaySplit
  togglePayType(split: PaySplit, row: PayDetail, total: number): PaySplit
  handlePayAmountInput(split: PaySplit, payType: number, typed: string, total: number): PaySplit
  followTotal(split: PaySplit, total: number): PaySplit
}

const isChosen = (rows: PayDetail[], payType: number) => rows.some((row) => row.payType === payType)

const without = (rows: PayDetail[], ...payTypes: number[]) =>
  rows.filter((row) => !payTypes.includes(row.payType))

const setPayTypeAmount = (rows: PayDetail[], payType: number | null, amount: Amount) =>
  rows.map((row) => (row.payType === payType ? { ...row, amount } : row))

const leftOver = (total: number, rows: PayDetail[]) => Math.max(exact(total - sumPayDetails(rows)), 0)

interface AutoSplitOptions {
  /** An amount of 0 shows as an empty field and may take the remainder. */
  zeroIsEmpty?: boolean
  /** The rows were filed before. A lone one keeps its amount; whether that still goes out is decided when the form is sent. */
  isFiled?: boolean
  /** The money has been taken already, so only the user moves it: a new total leaves the rows alone. */
  keepsCollected?: boolean
}

/** One pay type receives the remainder, and no typed amount can push the sum past the total. */
export function autoPaySplit(options: AutoSplitOptions = {}): PaySplitRules {
  const { zeroIsEmpty, keepsCollected, isFiled = keepsCollected } = options

  function toAmount(value: Amount): number | '' {
    const amount = getPayAmountNumber(value)
    return isBlank(value) || (zeroIsEmpty && amount === 0) ? '' : amount
  }

  const isPayAmountEmpty = ({ amount }: PayDetail) => toAmount(amount) === ''

  function resolveAutoPayType({ rows, autoFillPayType }: PaySplit, edited: number) {
    const others = without(rows, edited).sort((a, b) => a.payType - b.payType)
    const current = others.find(({ payType }) => payType === autoFillPayType)
    return (current ?? others.find(isPayAmountEmpty) ?? others[0])?.payType ?? edited
  }

  function fillRemainder(rows: PayDetail[], autoFillPayType: number, total: number): PaySplit {
    const remainder = toAmount(leftOver(total, without(rows, autoFillPayType)))
    return { rows: setPayTypeAmount(rows, autoFillPayType, remainder), autoFillPayType }
  }

  function syncPayTypeAutoAmount({ rows, autoFillPayType }: PaySplit, total: number): PaySplit {
    if (isFiled && rows.length === 1) return typedSplit(rows)
    // A lone row, or the only empty one, takes over from the row that had the remainder.
    const takers = rows.length === 1 ? rows : rows.filter(isPayAmountEmpty)
    const auto = takers.length === 1 ? takers[0] : rows.find(({ payType }) => payType === autoFillPayType)
    return auto ? fillRemainder(rows, auto.payType, total) : { rows, autoFillPayType: null }
  }

  return {
    open: (entries, total) => {
      if (isFiled) return { ...typedSplit(entries), filed: { rows: entries, total } }
      const rows = entries.map((entry) => ({ ...entry, amount: toAmount(entry.amount) }))
      return syncPayTypeAutoAmount({ rows, autoFillPayType: null }, total)
    },

    togglePayType({ rows, autoFillPayType }, row, total) {
      const next = isChosen(rows, row.payType)
        ? { rows: without(rows, row.payType), autoFillPayType }
        : {
            rows: [...setPayTypeAmount(rows, autoFillPayType, ''), { ...row, amount: '' }],
            autoFillPayType: row.payType,
          }
      return syncPayTypeAutoAmount(next, total)
    },

    handlePayAmountInput(split, payType, typed, total) {
      const autoFillPayType = resolveAutoPayType(split, payType)
      const cap = leftOver(total, without(split.rows, payType, autoFillPayType))
      const amount = typed === '' ? '' : toAmount(Math.min(getPayAmountNumber(typed), cap))
      const rows = setPayTypeAmount(split.rows, payType, amount)
      // The row that the cap was measured against must give way, also when a third row stands empty.
      if (amount !== '') return fillRemainder(rows, autoFillPayType, total)
      return syncPayTypeAutoAmount({ rows, autoFillPayType }, total)
    },

    followTotal(split, total) {
      const { filed } = split
      if (keepsCollected) return split
      if (filed?.total === total) return { ...typedSplit(filed.rows), filed }
      return { ...syncPayTypeAutoAmount(split, total), filed }
    },
  }
}

const typedSplit = (rows: PayDetail[]): PaySplit => ({ rows, autoFillPayType: null })

/** Amounts are typed freely, kept as text, and compared with the total only when the form is sent. */
export const simplePaySplit: PaySplitRules = {
  open: typedSplit,

  togglePayType({ rows }, row) {
    if (isChosen(rows, row.payType)) return typedSplit(without(rows, row.payType))
    // A lone pay type stood for the whole total, so its amount means nothing once there is a second.
    const kept = rows.length === 1 ? rows.map((entry) => ({ ...entry, amount: '' })) : rows
    return typedSplit([...kept, { ...row, amount: '' }])
  },

  handlePayAmountInput: ({ rows }, payType, typed) => typedSplit(setPayTypeAmount(rows, payType, typed)),

  followTotal: (split) => split,
}
