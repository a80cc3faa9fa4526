import packed from 'virtual:text-tables'
import type { Locale } from './languages'

interface Group {
  [name: string]: string | Group
}

type Messages = Group & { hardcoded: Record<string, string> }

const groups: Record<string, string[]> = JSON.parse(packed.groups)

function unpack(locale: Locale): Messages {
  const texts: string[] = JSON.parse(packed.columns[locale])
  const messages: Messages = { hardcoded: {} }
  let row = 0
  for (const [path, names] of Object.entries(groups)) {
    const group = path.split('.').reduce<Group>((parent, name) => (parent[name] ??= {}) as Group, messages)
    for (const name of names) {
      const text = texts[row++]
      if (text) group[name] = text
    }
  }
  return messages
}

const unpacked: Partial<Record<Locale, Messages>> = {}

/** All five languages are in memory from the start, so a switch loads nothing; each is unpacked when first read. */
export const localeMessages = {} as Record<Locale, Messages>
for (const locale of Object.keys(packed.columns) as Locale[])
  Object.defineProperty(localeMessages, locale, {
    enumerable: true,
    get: () => (unpacked[locale] ??= unpack(locale)),
  })

/** The name in the `hardcoded` group of each Chinese wording. */
export const entryNames = new Map<string, string>()
const { hardcoded } = localeMessages.zh
for (const name of groups.hardcoded ?? []) entryNames.set(hardcoded[name] ?? '', name)
