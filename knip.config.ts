import type { KnipConfig } from 'knip'
import { parse } from 'vue/compiler-sfc'

const toKebabCase = (tag: string) => tag.replace(/\B[A-Z]/g, '-$&').toLowerCase()

/** A component's scripts, and an import for each shared component that its template names by tag. */
function vue(source: string) {
  const { script, scriptSetup, template } = parse(source).descriptor
  const tags = new Set(template?.content.match(/(?<=<)(vy-|Vy)[\w-]+/g)?.map(toKebabCase))
  const imports = [...tags].map((tag) => `import '@/components/${tag}/${tag}.vue'`)
  return [script?.content, scriptSetup?.content, ...imports].join('\n')
}

export default {
  entry: [
    'src/pages/**/*.vue',
    '!src/pages/**/parts/**',
    'src/api/**/*.ts',
    'e2e/probe/main.ts',
    'bench/{*.bench,playwright.config,floor/*,support/globalSetup,support/reporter}.ts',
    'sandbox/maps/script/main.ts',
  ],
  project: ['{src,sandbox,e2e,bench,scripts}/**/*.{ts,mjs,vue}'],
  paths: { '@/*': ['./src/*'] },
  compilers: { vue },
  // Native code that only the generated phone projects use.
  ignoreDependencies: ['@capacitor/android', '@capacitor/ios', '@capacitor/status-bar'],
  // A type may be exported because an exported function's signature names it.
  ignoreExportsUsedInFile: { interface: true, type: true },
  playwright: { entry: ['e2e/*.e2e.ts', 'e2e/support/globalSetup.ts'] },
} satisfies KnipConfig
