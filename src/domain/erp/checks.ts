import { filled, firstFailure, type Check } from '@/domain/checks'
import { badNumberText } from '@/domain/numberText'
import { readDecimal } from './decimal'

/** Rows carry a `key`; one without is known only as long as it stays the same object. */
interface Row {
  key?: number
}

/** Names a field among the rows of a long list, which finds the row by it. */
export const rowAnchor = ({ key }: Row, field: string) => `${key}.${field}`

/** The checks of each row in turn, which get its number, counted from 1. They pass once the row has gone. */
export const rowChecks = <Item extends Row>(
  rows: readonly Item[],
  checksOf: (number: number) => readonly Check<Item>[],
): Check<{ items: readonly Item[] }>[] =>
  rows.flatMap((row, index) => {
    const present = (items: readonly Item[]) =>
      items.includes(row) ? row : items.find(({ key }) => key === row.key)
    return checksOf(index + 1).map(({ fails, text, anchor }) => ({
      fails({ items }) {
        const item = present(items)
        return !!item && fails(item)
      },
      text: () => text(row),
      anchor: anchor && rowAnchor(row, anchor),
    }))
  })

/** Refuses text that is no number. An empty one is 0. */
export const decimal = <Form>(field: keyof Form, label: string, { integer = false } = {}): Check<Form> => ({
  fails(form) {
    const number = readDecimal(form[field])
    return integer ? !Number.isInteger(number) : Number.isNaN(number)
  },
  text: () => badNumberText(label),
  anchor: String(field),
})

export const timeChecks = (timeLabel: string): Check<{ date: string; clock: string }>[] => [
  filled('date', () => `请选择${timeLabel}`),
  filled('clock', () => `请选择${timeLabel}`),
]

/** For a bill without rows. */
export const hasRows = (text: string): Check<{ items: readonly unknown[] }> => ({
  fails: ({ items }) => items.length === 0,
  text: () => text,
  anchor: 'items',
})

/** The first failing message, or the empty text. */
export const firstText = <Form>(checks: readonly Check<Form>[], form: Form) =>
  firstFailure(checks, form)?.text ?? ''
