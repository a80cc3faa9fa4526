import { isBlank, toText } from './values'

/** Who changed a record last, and when, is no part of its content. */
export const isContent = (field: string) => !/^update(By|Time)$/.test(field)

/**
 * The wire gives a number also as text, may sign a file's address anew at each read, and does not set the blanks in a
 * plate, a name or a time in the same way everywhere.
 */
function spell(value: unknown) {
  const text = toText(value)
    .replace(/(https?:\/\/[^/?"]+\/[^?"]*\.\w{2,5})\?[^\s,"]*/g, '$1')
    .replace(/\s/g, '')
    .replace(/^(\d{4}-\d\d-\d\d)T/, '$1')
  // A longer number is an id, and would be rounded.
  return /^-?(0|[1-9]\d{0,11})(\.\d{1,3})?$/.test(text) ? toText(Number(text)) : text
}

/** Every value in a record by its path. What is empty has none. */
function valuesIn(value: unknown, path = ''): [path: string, text: string][] {
  if (typeof value !== 'object' || value === null) return isBlank(value) ? [] : [[path, spell(value)]]
  const fields = Object.entries(value).filter(([field]) => isContent(field))
  const size: [string, string][] = Array.isArray(value) && value.length > 0 ? [[path, `${value.length}`]] : []
  return [...size, ...fields.flatMap(([field, inner]) => valuesIn(inner, `${path}/${field}`))]
}

/** Whether two records, or two values of a field, say the same. Only the server numbers a new row. */
export function isSame(a: unknown, b: unknown) {
  const [before, after] = [new Map(valuesIn(a)), new Map(valuesIn(b))]
  const isNumbered = (path: string) => /\/\d+\/id$/.test(path) && before.has(path) !== after.has(path)
  return [...before.keys(), ...after.keys()].every(
    (path) => before.get(path) === after.get(path) || isNumbered(path),
  )
}
