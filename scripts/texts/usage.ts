import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { pageTable } from '../../src/pageTable.ts'
import { isNamedKey } from './catalogues.ts'

export interface Usage {
  /** Every text the code asks for, with a file that does. */
  wanted: Map<string, string>
  /** Files that look up something which no catalogue can follow. */
  computed: string[]
}

const LOOKUP = /(?<![\w.])(?:this\.)?\$?(tr|textKey|t)\(\s*(?:(['"`])((?:\\.|(?!\2)[^\\])*)\2\s*,?\s*\))?/g

// A table holds a named key under one of three names, and `t` takes no other variable: so none escapes the scan.
const KEY_IN_TABLE = /\b(?:label|text|title)Key: '([^']+)'/g
const KEY_FROM_TABLE = /^(?:[\w?]+\.)*(?:label|text|title)Key\s*\)/

const unescape = (literal: string) =>
  literal.replace(/\\(.)/g, (_, char: string) => (char === 'n' ? '\n' : char))

export function scanSources(sources: Iterable<[file: string, code: string]>): Usage {
  const usage: Usage = { wanted: new Map(), computed: [] }
  for (const [file, code] of sources) {
    for (const { 0: call, 1: lookup, 3: literal, index } of code.matchAll(LOOKUP)) {
      if (literal !== undefined && !literal.includes('${')) {
        if (lookup !== 't' || isNamedKey(literal)) usage.wanted.set(unescape(literal), file)
      } else if (lookup !== 't' || !KEY_FROM_TABLE.test(code.slice(index + call.length))) {
        usage.computed.push(file)
      }
    }
    for (const [, key = ''] of code.matchAll(KEY_IN_TABLE)) {
      if (isNamedKey(key)) usage.wanted.set(key, file)
    }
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
