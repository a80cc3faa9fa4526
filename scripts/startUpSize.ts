import { gzipSync } from 'node:zlib'
import { build, type Rolldown } from 'vite'

export const BUDGET_KB = 130
const FIRST_PAGE = '/src/pages/login.vue'

/** The JavaScript that the shipped app loads to show its first page, in gzipped kB, the language tables aside. */
export async function measureStartUp() {
  const { output } = (await build({ logLevel: 'error', build: { write: false } })) as Rolldown.RolldownOutput
  const chunks = output.filter((file) => file.type === 'chunk')

  const firstPage = chunks.find(({ moduleIds }) => moduleIds.some((id) => id.endsWith(FIRST_PAGE)))
  if (!firstPage) throw new Error(`The build does not contain ${FIRST_PAGE}`)

  const startUp = new Set([firstPage, ...chunks.filter(({ isEntry }) => isEntry)])
  // A set is also walked over what is added to it on the way.
  for (const { imports } of startUp)
    for (const chunk of chunks) if (imports.includes(chunk.fileName)) startUp.add(chunk)

  const sizes = [...startUp]
    .filter(({ name }) => name !== 'locales')
    .map(({ fileName, code }) => ({ fileName, kB: gzipSync(code).length / 1000 }))
    .sort((a, b) => b.kB - a.kB)
  const total = sizes.reduce((sum, { kB }) => sum + kB, 0)
  return { sizes, total }
}
