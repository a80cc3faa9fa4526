import { isEmpty, isRecord, toArray, toRecord, toText } from './values'

/** Who changed it last, and when, is no part of a record's content. */
const isQuiet = (field: string) => /^update(By|Time)$/.test(field)

/** Amounts, what they are made of and who pays them. */
export const isMoney = (field: string) =>
  /(Money|Price|Percent|Costs|Fee|Amount|Details)$|^(items|payType|supplierId|customerId)$/.test(field)

const isCarOrOrder = (field: string) => /^(car|order)(Id|Number)$/.test(field)

/** What belongs together stands or falls together. */
const isOneWith = (field: string) => (other: string) =>
  field === other || [isMoney, isCarOrOrder].some((isPart) => isPart(field) && isPart(other))

/** The wire gives a number also as text, and may sign a file's address anew at each read. */
function contentOf(value: unknown) {
  const text = toText(value)
    .trim()
    .replace(/(https?:\/\/[^/?"]+\/[^?"]*\.\w{2,5})\?[^\s,"]*/g, '$1')
  // A longer one is an id, and would be rounded.
  return /^-?(0|[1-9]\d{0,11})(\.\d{1,3})?$/.test(text) ? toText(Number(text)) : text
}

export function hasSameContent(a: unknown, b: unknown): boolean {
  if (isEmpty(a) || isEmpty(b)) return isEmpty(a) && isEmpty(b)
  if (Array.isArray(a) || Array.isArray(b)) {
    const [rows, others] = [toArray(a), toArray(b)]
    return rows.length === others.length && rows.every((row, index) => hasSameContent(row, others[index]))
  }
  if (!isRecord(a) || !isRecord(b)) return contentOf(a) === contentOf(b)
  // Only the server numbers a new row.
  const isNew = isEmpty(a.id) || isEmpty(b.id)
  const fields = Object.keys({ ...a, ...b }).filter((field) => !isQuiet(field) && !(isNew && field === 'id'))
  return fields.every((field) => hasSameContent(a[field], b[field]))
}

export interface Edit<Item> {
  /** The record that the user saw. */
  opened: Item
  /** What he has sent over it so far, first what an edit without a change would send. It may have been stored. */
  sent: readonly Item[]
  /** What he sends now. */
  mine: Item
  /** Must stand as it was opened, changed by him or not. */
  restsOn?: (field: string) => boolean
}

/**
 * Lays an edit over the record as the server has it `now`: what somebody else has changed since stays. `moved` names
 * the fields among those in which the edit changes something too, or on which it rests: with one, it must not go out.
 */
export function mergeEdit<Item extends object>({ opened, sent, mine, restsOn }: Edit<Item>, now: Item) {
  const isAlike = (field: string) => (a: Item) => (b: Item) =>
    hasSameContent(toRecord(a)[field], toRecord(b)[field])
  const entered = Object.keys(mine).filter((field) => !sent.every(isAlike(field)(mine)))
  const foreign = Object.keys({ ...opened, ...now }).filter(
    (field) => !isQuiet(field) && ![opened, ...sent, mine].some(isAlike(field)(now)),
  )
  const isClash = (field: string) => restsOn?.(field) || entered.some(isOneWith(field))
  const theirs = foreign.filter((field) => !isClash(field)).map((field) => [field, toRecord(now)[field]])
  return { record: { ...mine, ...Object.fromEntries(theirs) } as Item, moved: foreign.filter(isClash) }
}
