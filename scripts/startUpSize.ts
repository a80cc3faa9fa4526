import { gzipSync } from 'node:zlib'
import { build, type Rolldown } from 'vite'

const FIRST_PAGE = '/src/pages/login.vue'

function weigh(name: string, budget: number, files: Rolldown.RolldownOutput['output'][number][]) {
  if (files.length === 0) throw new Error(`The build has no ${name}`)
  const sizes = files
    .map((file) => ({
      fileName: file.fileName,
      kB: gzipSync(file.type === 'chunk' ? file.code : file.source).length / 1000,
    }))
    .sort((a, b) => b.kB - a.kB)
  return { name, budget, sizes, total: sizes.reduce((sum, { kB }) => sum + kB, 0) }
}

/** What the shipped app loads to show its first page, in gzipped kB: the scripts with the texts, and the styles. */
export async function measureStartUp() {
  const { output } = (await build({ logLevel: 'error', build: { write: false } })) as Rolldown.RolldownOutput
  const chunks = output.filter((file) => file.type === 'chunk')

  const firstPage = chunks.find(({ moduleIds }) => moduleIds.some((id) => id.endsWith(FIRST_PAGE)))
  if (!firstPage) throw new Error(`The build does not contain ${FIRST_PAGE}`)

  const scripts = new Set([firstPage, ...chunks.filter(({ isEntry }) => isEntry)])
  // A set is also walked over what is added to it on the way.
  for (const { imports } of scripts)
    for (const chunk of chunks) if (imports.includes(chunk.fileName)) scripts.add(chunk)

  const styles = output.filter(({ fileName }) =>
    [...scripts].some(({ viteMetadata }) => viteMetadata?.importedCss.has(fileName)),
  )
  return [weigh('Start-up JavaScript', 205, [...scripts]), weigh('Start-up CSS', 12, styles)]
}
