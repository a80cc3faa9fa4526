/*
 * Finds what is wrong with the translation catalogues and returns it as lines of text, changing
 * nothing. Each row is checked by itself, then against rows of the same name in other catalogues
 * and against the names that the app uses. Names in use that have no row come last.
 */
import { LANGUAGES, textsOf, type Catalogue } from './catalogues.ts'
import type { Usage } from './usage.ts'

/** English and Korean need blanks beside the links of the agreement line; Chinese has none. */
const OWN_EDGES = ['login.agreementPrefix', 'login.agreementAnd']

/** Chinese characters and full-width punctuation. */
const CHINESE = /[\p{Script=Han}\u3000-\u3011\uff01-\uff5e]/u

/**
 * Shrinks the text between the outer blanks to one sign, so that only the blanks are compared: `
 * Hi there` becomes ` …`.
 */
const edgesOf = (text: string) => text.replace(/\S(.*\S)?/s, '…')

function rowProblems(name: string, row: string[]): string[] {
  const texts = textsOf(name, row)
  if (texts.length > LANGUAGES.length) return ['has too many texts']
  // Reports at most one problem for each language, the first that applies; an empty array adds
  // nothing.
  return LANGUAGES.flatMap((language, column) => {
    const text = texts[column]
    if (!text) return `lacks ${language}`
    if (text.includes('\t')) return `has a tab, which parts the texts in the build, in ${language}`
    if (!OWN_EDGES.includes(name) && edgesOf(text) !== edgesOf(texts[0] ?? '')) {
      return `begins or ends with other blanks in ${language}`
    }
    return ['en', 'ko'].includes(language) && CHINESE.test(text) ? `has Chinese left in ${language}` : []
  })
}

export function findProblems(catalogues: Map<string, Catalogue>, usage: Usage): string[] {
  const problems = usage.computed.map(
    (file) => `${file}: tr() takes a literal; t() a literal, a labelKey, a textKey or a titleKey`,
  )
  const firstRows = new Map<string, { file: string; row: string[] }>()
  for (const [file, catalogue] of catalogues) {
    for (const [name, row] of Object.entries(catalogue)) {
      const found = rowProblems(name, row)
      const first = firstRows.get(name)
      // The first catalogue to hold a name sets the row that later ones must match, so the order
      // of the map decides which file is blamed.
      if (!first) firstRows.set(name, { file, row })
      else if (JSON.stringify(first.row) !== JSON.stringify(row)) found.push(`disagrees with ${first.file}`)
      if (!usage.wanted.has(name)) found.push('is not used')
      problems.push(...found.map((problem) => `${file}: ${JSON.stringify(name)} ${problem}`))
    }
  }
  for (const [name, file] of usage.wanted) {
    if (!firstRows.has(name)) problems.push(`${file}: ${JSON.stringify(name)} has no row`)
  }
  return problems
}
