import type { OpenCall } from './api.ts'
import { dayOf } from './time.ts'

/** Whether a row passes; `values` are the query's values under the filter's name, at least one. */
type Filter<Item> = (row: Item, values: [string, ...string[]]) => boolean

/** By query name. A filter that the query does not name lets every row pass. */
export type Filters<Item> = Record<string, Filter<Item>>

/** The field is the value, or one of a list of values. */
export const equals =
  <Item>(field: keyof Item): Filter<Item> =>
  (row, values) =>
    values.includes(String(row[field]))

export const contains =
  <Item>(field: keyof Item): Filter<Item> =>
  (row, [text]) =>
    String(row[field] ?? '')
      .toLowerCase()
      .includes(text.toLowerCase())

/** The field is a time on the day or later. */
export const fromDay =
  <Item>(field: keyof Item): Filter<Item> =>
  (row, [day]) =>
    dayOf(row[field]) >= dayOf(day)

/** The field is a time on the day or earlier. */
export const untilDay =
  <Item>(field: keyof Item): Filter<Item> =>
  (row, [day]) =>
    dayOf(row[field]) <= dayOf(day)

export function filterRows<Item>(rows: Item[], filters: Filters<Item>, call: OpenCall): Item[] {
  return Object.entries(filters).reduce(
    (kept, [name, passes]) => {
      const [first = call.query[name], ...others] = call.queryList(name)
      return first ? kept.filter((row) => passes(row, [first, ...others])) : kept
    },
    [...rows],
  )
}
