import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { pageTable } from '../../src/pageTable.ts'
import { isNamedKey } from './catalogues.ts'

export interface Usage {
  /** Every text the code asks for, with a file that does. */
  wanted: Map<string, string>
  /** Dotted literals, among them the keys that tables hold as data. */
  mentioned: Set<string>
  /** Files that hand `tr` something other than a literal, which no catalogue can follow. */
  computed: string[]
}

const LOOKUP = /(?<![\w.])(?:this\.)?\$?(tr|textKey|t)\(\s*(?:(['"`])((?:\\.|(?!\2)[^\\])*)\2\s*,?\s*\))?/g
const DOTTED_LITERAL = /['"]([a-z]\w*(?:\.\w+)+)['"]/gi

const unescape = (literal: string) =>
  literal.replace(/\\(.)/g, (_, char: string) => (char === 'n' ? '\n' : char))

export function scanSources(sources: Iterable<[file: string, code: string]>): Usage {
  const usage: Usage = { wanted: new Map(), mentioned: new Set(), computed: [] }
  for (const [file, code] of sources) {
    for (const [, lookup, , literal] of code.matchAll(LOOKUP)) {
      const isLiteral = literal !== undefined && !literal.includes('${')
      if (lookup === 't') {
        if (isLiteral && isNamedKey(literal)) usage.wanted.set(literal, file)
      } else if (isLiteral) usage.wanted.set(unescape(literal), file)
      else usage.computed.push(file)
    }
    for (const [, key = ''] of code.matchAll(DOTTED_LITERAL)) usage.mentioned.add(key)
  }
  return usage
}

export function scanApp(): Usage {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(ts|vue)$/.test(file) && !/\.test\.ts$|^locales\b/.test(file))
    .map((file) => join('src', file))
  const usage = scanSources(files.sort().map((file) => [file, readFileSync(file, 'utf8')]))
  for (const { navigationBarTitleText: title } of pageTable.routes.values()) {
    if (title) usage.wanted.set(title.replaceAll('%', ''), 'src/pageTable.ts')
  }
  return usage
}

export const isUsed = (name: string, usage: Usage) => usage.wanted.has(name) || usage.mentioned.has(name)
