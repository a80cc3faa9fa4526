// Tells the type checker which component stands behind each `vy-` tag; the build finds them by itself.
import { mkdirSync, readdirSync, writeFileSync } from 'node:fs'

const toPascalCase = (tag: string) => tag.replace(/(?:^|-)(\w)/g, (_, letter: string) => letter.toUpperCase())

const entries = readdirSync('src/components')
  .filter((folder) => folder.startsWith('vy-'))
  .map((tag) => `    ${toPascalCase(tag)}: typeof import('@/components/${tag}/${tag}.vue').default`)

mkdirSync('.cache', { recursive: true })
writeFileSync(
  '.cache/components.d.ts',
  `export {}\ndeclare module 'vue' {\n  interface GlobalComponents {\n${entries.join('\n')}\n  }\n}\n`,
)
