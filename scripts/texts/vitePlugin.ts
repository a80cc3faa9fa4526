import type { Plugin } from 'vite'
import { CATALOGUE_DIR, LANGUAGES, readCatalogues, textKeyOf, textsOf, type Catalogue } from './catalogues.ts'

const MODULE_ID = 'virtual:text-tables'
const RESOLVED_ID = `\0${MODULE_ID}`

/** Each key once, and each language's texts together, which is what compresses best. */
function pack(catalogues: Catalogue[]) {
  const rowsByGroup = new Map<string, Map<string, string[]>>()
  for (const [name, row] of catalogues.flatMap((catalogue) => Object.entries(catalogue))) {
    const [, path = '', word = ''] = /(.+)\.(.+)/.exec(textKeyOf(name)) ?? []
    const rows = rowsByGroup.get(path) ?? new Map<string, string[]>()
    if (!rows.has(word)) rows.set(word, textsOf(name, row))
    rowsByGroup.set(path, rows)
  }
  const rows = [...rowsByGroup.values()].flatMap((group) => [...group.values()])
  const groups = Object.fromEntries([...rowsByGroup].map(([path, group]) => [path, [...group.keys()]]))
  const columnOf = (column: number) => JSON.stringify(rows.map((texts) => texts[column] ?? ''))
  // As JSON text, which engines read much faster than literals of this size, and only when asked to.
  return {
    groups: JSON.stringify(groups),
    columns: Object.fromEntries(LANGUAGES.map((language, column) => [language, columnOf(column)])),
  }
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
