import { isBlank, toText } from './values'

/**
 * What belongs together, by the names that the server gives its fields. An edit of one and somebody else's of another
 * would make a sum of which nobody knows.
 */
const parts = {
  /** Amounts, the lines and payments they are made of, the days they are charged for, and who pays. */
  money:
    /(money|price|percent|costs|fee|amount|payType)$|^((pay|payVoucher|pickUp|return|expense)Details|commissionType|(pickUp|return)Time|items|supplierId|customerId)$/i,
  /** A start and an end: moved apart, they might trade places. */
  period: /^(start|end)Time$/,
  /** A plate, and an order of that car. */
  car: /^(car|order)(Id|Number)$/,
}

/** The part that a field belongs to; most are one by themselves. */
const partOf = (field: string) => Object.entries(parts).find(([, names]) => names.test(field))?.[0] ?? field

/** Who changed a record last, and when, is no part of its content. */
const isQuiet = (field: string) => /^update(By|Time)$/.test(field)

/** The wire gives a number also as text, and may sign a file's address anew at each read. */
function spell(value: unknown) {
  const text = toText(value)
    .trim()
    .replace(/(https?:\/\/[^/?"]+\/[^?"]*\.\w{2,5})\?[^\s,"]*/g, '$1')
  // A longer number is an id, and would be rounded.
  return /^-?(0|[1-9]\d{0,11})(\.\d{1,3})?$/.test(text) ? toText(Number(text)) : text
}

/** Every value in a record by its path. What is empty has none. */
function valuesIn(value: unknown, path = ''): [path: string, text: string][] {
  if (typeof value !== 'object' || value === null) return isBlank(value) ? [] : [[path, spell(value)]]
  const fields = Object.entries(value).filter(([field]) => !isQuiet(field))
  const size: [string, string][] = Array.isArray(value) && value.length > 0 ? [[path, `${value.length}`]] : []
  return [...size, ...fields.flatMap(([field, inner]) => valuesIn(inner, `${path}/${field}`))]
}

/** The paths at which two records differ. Only the server numbers a new row. */
export function differences(a: unknown, b: unknown) {
  const [before, after] = [new Map(valuesIn(a)), new Map(valuesIn(b))]
  const isNumbered = (path: string) => /\/\d+\/id$/.test(path) && before.has(path) !== after.has(path)
  return [...new Map([...before, ...after]).keys()].filter(
    (path) => before.get(path) !== after.get(path) && !isNumbered(path),
  )
}

export interface Edit<Item> {
  /** The record that the user saw. */
  opened: Item
  /** What he has sent over it so far, first what an edit without a change would send. It may have been stored. */
  sent: readonly Item[]
  /** What he sends now. */
  mine: Item
  /** The fields and parts that must stand as they were opened, whether he changes them or not. */
  restsOn?: readonly string[] | 'all'
  /** Paths at which the server itself changes the record all the time. */
  live?: readonly string[]
}

/**
 * Lays an edit over the record as the server has it `now`: what somebody else has changed since stays. `moved` names
 * the fields among those in a part that the edit changes too, or on which it rests: with one, it must not go out.
 */
export function mergeEdit<Item extends object>(edit: Edit<Item>, now: Item) {
  const { opened, sent, mine, restsOn = [], live = [] } = edit
  const changed = (before: Item, after: Item) =>
    differences(before, after)
      .filter((path) => !live.includes(path))
      .map((path) => path.split('/')[1] ?? '')

  const entered = sent.flatMap((earlier) => changed(earlier, mine)).map(partOf)
  const [first = [], ...others] = [opened, ...sent, mine].map((known) => changed(known, now))
  const foreign = [...new Set(first)].filter((field) => others.every((fields) => fields.includes(field)))

  const isFixed = (field: string) =>
    restsOn === 'all' || [field, partOf(field)].some((name) => restsOn.includes(name))
  const theirs = foreign.map(partOf)
  const taken = Object.keys({ ...mine, ...now }).filter(
    (field) => isQuiet(field) || theirs.includes(partOf(field)),
  )
  return {
    moved: foreign.filter((field) => isFixed(field) || entered.includes(partOf(field))),
    record: { ...mine, ...Object.fromEntries(taken.map((field) => [field, now[field as keyof Item]])) },
  }
}
