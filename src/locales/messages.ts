// All five languages are in memory from the start, so a switch loads nothing. Unpacking is what takes time,
// so each piece waits until it is first read: the login page needs only the named keys of one language.
import packed, { type PackedTable } from 'virtual:text-tables'
import type { Locale } from './languages'

interface Group {
  [name: string]: string | Group
}

function once<Value>(make: () => Value) {
  let value: Value | undefined
  return () => (value ??= make())
}

function openTable({ keys, columns }: PackedTable) {
  const parsed: Partial<Record<Locale, string[]>> = {}
  return {
    keys: once((): string[] => JSON.parse(keys)),
    texts: (locale: Locale): string[] => (parsed[locale] ??= JSON.parse(columns[locale])),
  }
}

const base = openTable(packed.base)
const hardcoded = openTable(packed.hardcoded)

/** A table's texts in one language, nested by the words of their keys. */
function nest(table: typeof base, locale: Locale): Group {
  const root: Group = {}
  const texts = table.texts(locale)
  table.keys().forEach((key, row) => {
    const words = key.split('.')
    const name = words.pop() ?? ''
    const group = words.reduce((parent, word) => (parent[word] ??= {}) as Group, root)
    if (texts[row]) group[name] = texts[row]
  })
  return root
}

const withLazy = <Host extends object>(host: Host, name: string, make: () => Group) =>
  Object.defineProperty(host, name, { enumerable: true, get: once(make) })

export const localeMessages = {} as Record<Locale, Group>
for (const locale of Object.keys(packed.base.columns) as Locale[])
  withLazy(localeMessages, locale, () =>
    withLazy(nest(base, locale), 'hardcoded', () => nest(hardcoded, locale)),
  )

const rowsByWording = once(() => new Map(hardcoded.texts('zh').map((chinese, row) => [chinese, row])))

/** The entries of the `hardcoded` group, by their row; -1 is none. */
export const entries = {
  rowOfWording: (chinese: string) => rowsByWording().get(chinese) ?? -1,
  rowOfName: (name: string) => hardcoded.keys().indexOf(name),
  nameAt: (row: number) => hardcoded.keys()[row],
  textAt: (row: number, locale: Locale) => hardcoded.texts(locale)[row] || hardcoded.texts('zh')[row],
}
