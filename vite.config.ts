import { existsSync, readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { chunkGroups, compileHints } from './scripts/chunks.ts'
import { textTables } from './scripts/texts/vitePlugin.ts'

const src = fileURLToPath(new URL('./src', import.meta.url))

// The dev server's scan cannot see what a tag imports; found late, it would fail a page's first visit.
const vantStyles = readdirSync('node_modules/vant/es')
  .map((control) => `vant/es/${control}/style/index`)
  .filter((path) => existsSync(`node_modules/${path}.mjs`))

export default defineConfig(({ mode }) => ({
  envPrefix: 'APP_',
  cacheDir: '.cache/vite',
  resolve: { alias: { '@': src } },
  define: {
    __VUE_I18N_FULL_INSTALL__: false,
    __VUE_I18N_LEGACY_API__: false,
    __INTLIFY_DROP_MESSAGE_COMPILER__: true,
  },
  plugins: [
    vue(),
    components({
      globs: [`${src}/components/vy-*/vy-*.vue`],
      resolvers: [VantResolver({ importStyle: mode !== 'test' })],
      dts: false,
    }),
    textTables(),
    compileHints(),
  ],
  optimizeDeps: { include: ['vant/es', ...vantStyles] },
  build: {
    rolldownOptions: {
      // The PDF writer's optional helpers for HTML and SVG input, which it is never given.
      external: ['html2canvas', 'canvg'],
      output: { codeSplitting: { groups: chunkGroups } },
    },
  },
  test: {
    environment: 'happy-dom',
    include: ['{src,sandbox,scripts}/**/*.test.ts'],
    env: { TZ: 'Asia/Tokyo' },
    pool: 'forks',
    restoreMocks: true,
    unstubEnvs: true,
    unstubGlobals: true,
  },
}))
