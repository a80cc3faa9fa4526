import { hasArrived, type Rows } from '@/composables/useLookup'
import { isEmpty, toText } from '@/domain/values'
import { tr } from '@/locales'

/** A field's name, or a function of the row. */
export type RowKey<Row> = (keyof Row & string) | ((row: Row) => unknown)

export interface RowKeys<Row> {
  /** "label" unless given. */
  labelKey?: RowKey<Row>
  /** "value" unless given. */
  valueKey?: RowKey<Row>
}

export interface SelectProps<Row> extends RowKeys<Row> {
  /** Given a lookup, the sheet also shows its loading and its failure. */
  rows?: Rows<Row>
  multiple?: boolean
  /** A single choice waits for the confirm button instead of being taken at the tap. */
  needsConfirm?: boolean
  /** A multiple choice is taken at every tick instead of waiting for the confirm button. */
  instant?: boolean
  /** The confirm button's text, by the number chosen. */
  confirmLabel?: (count: number) => string
  searchable?: boolean
  searchPlaceholder?: string
}

export interface Option<Row> {
  row: Row
  value: unknown
  /** The value as text: ids come as numbers from the server and as texts from routes. */
  key: string
  label: string
}

const read = <Row extends object>(row: Row, key: RowKey<Row> | 'label' | 'value'): unknown =>
  typeof key === 'function' ? key(row) : Reflect.get(row, key)

export function toOptions<Row extends object>(rows: readonly Row[], keys: RowKeys<Row>): Option<Row>[] {
  const { labelKey = 'label', valueKey = 'value' } = keys
  return rows.map((row) => {
    const value = read(row, valueKey)
    return { row, value, key: toText(value), label: toText(read(row, labelKey)) }
  })
}

/** What a field shows for a choice whose row has not arrived: its placeholder would call it unanswered. */
export const unnamedChoice = (rows: Rows<unknown> | undefined, value: unknown) =>
  isEmpty(value) || hasArrived(rows) ? '' : '--'

/** The confirm button of the filters. */
export const countedLabel = (count: number) => `${tr('确定')} (${count})`

/** A model, single or multiple, as a list. */
export const chosenValues = (model: unknown): unknown[] => [model].flat().filter((value) => value != null)

/** The labels of the chosen rows, in the order of the list. Rows that share a value are named once. */
export function chosenLabels<Row extends object>(rows: readonly Row[], keys: RowKeys<Row>, chosen: unknown) {
  const left = new Set(chosenValues(chosen).map(toText))
  if (left.size === 0) return []
  return toOptions(rows, keys)
    .filter(({ key }) => left.delete(key))
    .map(({ label }) => label)
}

/** Plates are typed with any width, case, blanks and hyphens. */
export const foldText = (text: string) => text.normalize('NFKC').toLowerCase().replace(/[\s-]/g, '')
