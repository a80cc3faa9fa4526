// All five languages are in memory from the start, so a switch loads nothing. Unpacking is what takes time,
// so each piece waits until it is first read: the login page needs only the named keys of one language.
import packed, { type PackedTable } from 'virtual:text-tables'
import { FALLBACK_LOCALE, languages, type Locale } from './languages'

function once<Value>(make: () => Value) {
  let value: Value | undefined
  return () => (value ??= make())
}

/** Finds a cell's row. An index of the whole column would take longer than the few texts that a launch looks up. */
function rowFinder(column: () => string[]) {
  const found = new Map<string, number>()
  return (cell: string) => {
    const row = found.get(cell) ?? column().indexOf(cell)
    if (row >= 0) found.set(cell, row)
    return row
  }
}

function openTable(table: PackedTable) {
  const keys = once(() => table.keys.split('\t'))
  const parsed: Partial<Record<Locale, string[]>> = {}
  const texts = (locale: Locale): string[] => (parsed[locale] ??= table.columns[locale].split('\t'))
  const rowOfKey = rowFinder(keys)
  const rowOfWording = rowFinder(() => texts('zh'))

  const textAt = (row: number, locale: Locale) => texts(locale)[row] || texts(FALLBACK_LOCALE)[row]

  return {
    keys,
    textOf: (key: string, locale: Locale) => textAt(rowOfKey(key), locale),
    translate: (chinese: string, locale: Locale) => textAt(rowOfWording(chinese), locale),
    keyOf: (chinese: string) => keys()[rowOfWording(chinese)],
    areSame: (one: string, other: string) =>
      texts('zh').some((_, row) => {
        const wordings = languages.map(({ value }) => textAt(row, value))
        return wordings.includes(one) && wordings.includes(other)
      }),
  }
}

/** The texts with a named key, such as `login.loginBtn`. */
export const baseTable = openTable(packed.base)
/** The texts that the code holds in Chinese. Their keys are given here without the group's name. */
export const hardcodedTable = openTable(packed.hardcoded)

interface Group {
  [name: string]: string | Group | undefined
}

function nest(table: typeof baseTable, locale: Locale): Group {
  const root: Group = {}
  for (const key of table.keys()) {
    const words = key.split('.')
    const name = words.pop() ?? ''
    const group = words.reduce((parent, word) => (parent[word] ??= {}) as Group, root)
    group[name] = table.textOf(key, locale)
  }
  return root
}

/** Each language's texts as one tree, nested by the words of their keys. */
export const localeMessages = {} as Record<Locale, Group>
for (const { value: locale } of languages)
  Object.defineProperty(localeMessages, locale, {
    enumerable: true,
    get: once(() => ({ ...nest(baseTable, locale), hardcoded: nest(hardcodedTable, locale) })),
  })
