import type { Plugin } from 'vite'
import { CATALOGUE_DIR, LANGUAGES, readCatalogues, textKeyOf, textsOf, type Catalogue } from './catalogues.ts'

const MODULE_ID = 'virtual:text-tables'
const RESOLVED_ID = `\0${MODULE_ID}`

interface Table {
  [name: string]: string | Table
}

function setAtPath(table: Table, [head = '', ...rest]: string[], text: string) {
  if (rest.length === 0) table[head] ??= text
  else setAtPath((table[head] ??= {}) as Table, rest, text)
}

function buildTable(catalogues: Catalogue[], column: number): Table {
  const table: Table = { hardcoded: {} }
  for (const [name, row] of catalogues.flatMap((catalogue) => Object.entries(catalogue))) {
    const text = textsOf(name, row)[column]
    if (text) setAtPath(table, textKeyOf(name).split('.'), text)
  }
  return table
}

/** Turns the catalogues, one row a text, into one table a language. */
export function textTables(): Plugin {
  return {
    name: 'text-tables',
    resolveId: (id) => (id === MODULE_ID ? RESOLVED_ID : undefined),
    load(id) {
      if (id !== RESOLVED_ID) return
      const catalogues = readCatalogues()
      for (const file of catalogues.keys()) this.addWatchFile(CATALOGUE_DIR + file)
      const tables = LANGUAGES.map((language, column) => [
        language,
        buildTable([...catalogues.values()], column),
      ])
      // Engines read JSON text much faster than an object literal of this size.
      return `export default JSON.parse(${JSON.stringify(JSON.stringify(Object.fromEntries(tables)))})`
    },
  }
}
