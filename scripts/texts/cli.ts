// npm run texts                    tidies every catalogue; new texts get blank rows in common.json
// npm run texts -- order [path…]   tidies order.json alone; it takes the new texts (of those paths only)
// npm run check:texts              changes nothing and fails on any problem
import { parseArgs } from 'node:util'
import { isNamedKey, LANGUAGES, readCatalogues, writeCatalogue, type Catalogue } from './catalogues.ts'
import { findProblems } from './problems.ts'
import { scanApp } from './usage.ts'

const { values, positionals } = parseArgs({ options: { check: { type: 'boolean' } }, allowPositionals: true })
const [area, ...paths] = positionals
const catalogues = readCatalogues()
const usage = scanApp()

const isListedOutside = (name: string, file?: string) =>
  [...catalogues].some(([other, catalogue]) => other !== file && Object.hasOwn(catalogue, name))

function blankRows(): Catalogue {
  const names = [...usage.wanted]
    .filter(
      ([name, file]) =>
        !isListedOutside(name) && (!paths.length || paths.some((path) => file.startsWith(path))),
    )
    .map(([name]) => name)
  return Object.fromEntries(
    names.map((name) => [name, LANGUAGES.slice(isNamedKey(name) ? 0 : 1).map(() => '')]),
  )
}

function tidy(file: string) {
  const rows = Object.entries(catalogues.get(file) ?? {})
  const kept = Object.fromEntries(
    rows.filter(([name]) => usage.wanted.has(name) && !isListedOutside(name, file)),
  )
  catalogues.set(file, kept)
  writeCatalogue(file, kept)
}

if (!values.check) {
  const target = `${area ?? 'common'}.json`
  catalogues.set(target, { ...catalogues.get(target), ...blankRows() })
  // The common catalogue goes last, so that it keeps a row that an area repeats.
  const areas = [...catalogues.keys()].filter((file) => file !== target)
  for (const file of area ? [target] : [...areas, target]) tidy(file)
}

const problems = findProblems(catalogues, usage)
if (!values.check) console.log(`${problems.length} problems left; \`npm run check:texts\` lists them.`)
else if (problems.length) {
  console.error(problems.join('\n'))
  process.exitCode = 1
}
