import type { Plugin } from 'vite'
import { CATALOGUE_DIR, LANGUAGES, readCatalogues, textKeyOf, textsOf, type Catalogue } from './catalogues.ts'

const MODULE_ID = 'virtual:text-tables'
const RESOLVED_ID = `\0${MODULE_ID}`
const HARDCODED_PREFIX = 'hardcoded.'

/**
 * Each key once, and each language's texts together in the order of the Chinese ones, which is what compresses
 * best. One text for each list, parted by tabs: engines read it much faster than literals of this size.
 */
function packTable(rows: Map<string, string[]>) {
  const sorted = [...rows].sort(([, [one = '']], [, [other = '']]) => (one < other ? -1 : 1))
  const columnOf = (column: number) => sorted.map(([, texts]) => texts[column] ?? '').join('\t')
  return {
    keys: sorted.map(([key]) => key).join('\t'),
    columns: Object.fromEntries(LANGUAGES.map((language, column) => [language, columnOf(column)])),
  }
}

function pack(catalogues: Catalogue[]) {
  const [base, hardcoded] = [new Map<string, string[]>(), new Map<string, string[]>()]
  for (const [name, row] of catalogues.flatMap((catalogue) => Object.entries(catalogue))) {
    const key = textKeyOf(name)
    if (key.startsWith(HARDCODED_PREFIX))
      hardcoded.set(key.slice(HARDCODED_PREFIX.length), textsOf(name, row))
    else base.set(key, row)
  }
  return { base: packTable(base), hardcoded: packTable(hardcoded) }
}

/** Packs the catalogues, one row a text, for `src/locales/messages.ts`. */
export function textTables(): Plugin {
  return {
    name: 'text-tables',
    resolveId: (id) => (id === MODULE_ID ? RESOLVED_ID : undefined),
    load(id) {
      if (id !== RESOLVED_ID) return
      const catalogues = readCatalogues()
      for (const file of catalogues.keys()) this.addWatchFile(CATALOGUE_DIR + file)
      return `export default ${JSON.stringify(pack([...catalogues.values()]))}`
    },
  }
}
