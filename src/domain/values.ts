/** A record id as the server or a route gives it. */
export type Id = number | string

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Missing or the empty text; 0 and false are answers. */
export const isBlank = (value: unknown): value is null | undefined | '' => value == null || value === ''

/** A value as text, with nothing for a missing one. */
export const toText = (value: unknown): string => (value == null ? '' : String(value))

/** A finite number, else 0. */
export function toNumber(value: unknown): number {
  const number = Number(value)
  return Number.isFinite(number) ? number : 0
}

export const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)

export const sumOf = <Row>(rows: readonly Row[], amountOf: (row: Row) => unknown): number =>
  rows.reduce((sum, row) => sum + toNumber(amountOf(row)), 0)

/** A deep copy of JSON data; unlike `structuredClone` it takes reactive proxies. */
export const cloneData = <Data extends object>(data: Data): Data => JSON.parse(JSON.stringify(data)) as Data

/** Whether a filter narrows anything: one of its fields holds a value, or a list with one. */
export const isAnySet = (filter: object) => !Object.values(filter).flat().every(isBlank)
