import { createHash } from 'node:crypto'
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

export const CATALOGUE_DIR = fileURLToPath(new URL('../../src/locales/catalogues/', import.meta.url))

/** The order of the texts in a row. */
export const LANGUAGES = ['zh', 'ja', 'en', 'ko', 'zh-TW'] as const

/**
 * A row's name is a dotted key, followed by its five texts, or the Chinese text itself, followed by the other
 * four.
 */
export type Catalogue = Record<string, string[]>

export const isNamedKey = (name: string) => /^[a-z]\w*(\.\w+)+$/i.test(name)

const irregularEntryNames: Record<string, string> = { '变速箱油(ミッションオイル)': 'h_transmission_oil' }

export function textKeyOf(name: string): string {
  if (isNamedKey(name)) return name
  const digest = createHash('sha1').update(name).digest('hex').slice(0, 10)
  return `hardcoded.${irregularEntryNames[name] ?? `h_${digest}`}`
}

/** A row's texts, one for each of `LANGUAGES`. */
export const textsOf = (name: string, row: string[]) => (isNamedKey(name) ? row : [name, ...row])

export function readCatalogues(): Map<string, Catalogue> {
  const files = readdirSync(CATALOGUE_DIR).filter((file) => file.endsWith('.json'))
  return new Map(
    files.sort().map((file) => [file, JSON.parse(readFileSync(CATALOGUE_DIR + file, 'utf8')) as Catalogue]),
  )
}

export function writeCatalogue(file: string, catalogue: Catalogue) {
  const rows = Object.entries(catalogue).map(
    ([name, row]) => `  ${JSON.stringify(name)}: [${row.map((text) => JSON.stringify(text)).join(', ')}]`,
  )
  writeFileSync(CATALOGUE_DIR + file, rows.length ? `{\n${rows.join(',\n')}\n}\n` : '{}\n')
}
