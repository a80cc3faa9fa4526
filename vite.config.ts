import { existsSync, readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { loadEnv } from 'vite'
import { defineConfig } from 'vitest/config'
import { chunkGroups, compileHints } from './scripts/chunks.ts'
import { iconFontAsFile } from './scripts/iconFont.ts'
import { blankSettings, settingNames } from './scripts/settings.ts'
import { textTables } from './scripts/texts/vitePlugin.ts'

const src = fileURLToPath(new URL('./src', import.meta.url))

// The dev server's scan cannot see what a tag imports; found late, it would fail a page's first visit.
const vantStyles = readdirSync('node_modules/vant/es')
  .map((control) => `vant/es/${control}/style/index`)
  .filter((path) => existsSync(`node_modules/${path}.mjs`))

/** By its name alone, not by a search: a tag without a file fails the build, which would else draw it empty. */
function sharedComponent(name: string) {
  const tag = name.replace(/\B[A-Z]/g, '-$&').toLowerCase()
  return tag.startsWith('vy-') ? `@/components/${tag}/${tag}.vue` : undefined
}

/** Vite's own way takes every name that begins like one of these, and so a secret's: APP_CHINA_MAP_KEY_SECRET. */
function defineSettings(mode: string) {
  const given = Object.entries(loadEnv(mode, '.', settingNames))
  const settings = given.filter(([name]) => settingNames.includes(name))
  return Object.fromEntries(
    settings.map(([name, value]) => [`import.meta.env.${name}`, JSON.stringify(value)]),
  )
}

const withoutDom = ['{src/domain,sandbox,scripts}/**/*.test.ts']

export default defineConfig(({ mode }) => ({
  envPrefix: [],
  define: defineSettings(mode),
  cacheDir: '.cache/vite',
  resolve: { alias: { '@': src } },
  plugins: [
    vue(),
    components({
      dirs: [],
      resolvers: [VantResolver({ importStyle: mode !== 'test' }), sharedComponent],
      dts: false,
    }),
    textTables(),
    iconFontAsFile(),
    compileHints(),
  ],
  optimizeDeps: { include: ['vant/es', ...vantStyles] },
  build: {
    modulePreload: { polyfill: false },
    // Not in Vite's own place, a hidden folder, which Android leaves out of the app.
    license: { fileName: 'licenses.md' },
    rolldownOptions: {
      // The PDF writer's optional helpers for HTML and SVG input, which it is never given.
      external: ['html2canvas', 'canvg'],
      output: { codeSplitting: { groups: chunkGroups } },
    },
  },
  test: {
    // A DOM takes longer to set up than most files take to run.
    projects: [
      { extends: true, test: { name: 'rules', include: withoutDom } },
      {
        extends: true,
        test: { name: 'app', environment: 'happy-dom', include: ['src/**/*.test.ts'], exclude: withoutDom },
      },
    ],
    env: { TZ: 'Asia/Tokyo', ...blankSettings },
    pool: 'forks',
    // The slowest take a second alone, and several beside the static checks.
    testTimeout: 20_000,
    restoreMocks: true,
    unstubEnvs: true,
    unstubGlobals: true,
  },
}))
