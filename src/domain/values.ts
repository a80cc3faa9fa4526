/** A record id as the server or a route gives it. */
export type Id = number | string

/** The id of a record that may not be saved yet. */
export type MaybeId = Id | null | undefined

/** Yen: a number, the text a user typed, or nothing. */
export type Amount = number | string | null

/** A page's query, as the rules see it. */
export type RouteQuery = Record<string, string | undefined>

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Missing or the empty text; 0 and false are answers. */
export const isBlank = (value: unknown): value is null | undefined | '' => value == null || value === ''

/** Blank, or a list without entries. */
export const isEmpty = (value: unknown) => (Array.isArray(value) ? value.length === 0 : isBlank(value))

/** A value as text, with nothing for a missing one. */
export const toText = (value: unknown): string => (value == null ? '' : String(value))

/** Ids and codes come as numbers from the server and as texts from routes; a blank matches nothing. */
export const isSameValue = (a: unknown, b: unknown) => !isBlank(a) && !isBlank(b) && String(a) === String(b)

/** The list without the value when it holds it, else with it. */
export const toggled = <Value>(values: readonly Value[], value: Value): Value[] =>
  values.some((held) => isSameValue(held, value))
    ? values.filter((held) => !isSameValue(held, value))
    : [...values, value]

/** A finite number, else 0. */
export function toNumber(value: unknown): number {
  const number = Number(value)
  return Number.isFinite(number) ? number : 0
}

/** A record as it is, and an empty one for anything else. */
export const toRecord = (value: unknown): Record<string, unknown> => (isRecord(value) ? value : {})

/** A list as it is, and an empty one for anything else. Its entries are not looked at. */
export const toArray = <Entry = unknown>(value: unknown): Entry[] => (Array.isArray(value) ? value : [])

/** The trimmed pieces of a text, without the empty ones. */
export const splitList = (text: string, separator: RegExp | string = ',') =>
  text
    .split(separator)
    .map((piece) => piece.trim())
    .filter(Boolean)

/** The entries of a comma-joined text. In an address a comma is a part of it, unless the next address follows. */
export const splitAddresses = (text: string) =>
  splitList(text, /^\s*https?:/i.test(text) ? /,(?=\s*(?:https?:|,|$))/i : ',')

/** Undefined for a text that is not JSON. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

export const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)

/** A `clamp` for a place on screen: where there is no room, `least` wins. */
export const keepWithin = (value: number, least: number, most: number) =>
  Math.max(least, Math.min(value, most))

/** Amounts may have decimals, and 1100.1 + 2200.2 must not come to 3300.2999999999997. */
export const exact = (amount: number) => Number(amount.toFixed(6))

export const sumOf = <Row>(rows: readonly Row[], amountOf: (row: Row) => unknown): number =>
  exact(rows.reduce((sum, row) => sum + toNumber(amountOf(row)), 0))

/** One entry a key, in the first one's place: `join` makes it of two. Entries without a key all stay. */
export function joinPerKey<Entry>(
  entries: readonly Entry[],
  keyOf: (entry: Entry) => string,
  join: (earlier: Entry, later: Entry) => Entry,
): Entry[] {
  const joined = new Map<string | number, Entry>()
  entries.forEach((entry, index) => {
    const key = keyOf(entry) || index
    const earlier = joined.get(key)
    joined.set(key, earlier ? join(earlier, entry) : entry)
  })
  return [...joined.values()]
}

/** A deep copy of JSON data; unlike `structuredClone` it takes reactive proxies. */
export const cloneData = <Data extends object>(data: Data): Data => JSON.parse(JSON.stringify(data)) as Data

/** Whether a filter narrows anything: one of its fields holds a value, or a list with one. */
export const isAnySet = (filter: object) => !Object.values(filter).flat().every(isBlank)
