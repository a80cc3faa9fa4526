import packed from 'virtual:text-tables'
import type { Locale } from './languages'

interface Group {
  [name: string]: string | Group
}

type Messages = Group & { hardcoded: Record<string, string> }

function unpack(locale: Locale): Messages {
  const texts = packed.columns[locale]
  const messages: Messages = { hardcoded: {} }
  let row = 0
  for (const [path, names] of Object.entries(packed.groups)) {
    const group = path.split('.').reduce<Group>((parent, name) => (parent[name] ??= {}) as Group, messages)
    for (const name of names) {
      const text = texts[row++]
      if (text) group[name] = text
    }
  }
  return messages
}

/** All five languages are in memory from the start, so a switch loads nothing. */
export const localeMessages: Record<Locale, Messages> = {
  zh: unpack('zh'),
  ja: unpack('ja'),
  en: unpack('en'),
  ko: unpack('ko'),
  'zh-TW': unpack('zh-TW'),
}
