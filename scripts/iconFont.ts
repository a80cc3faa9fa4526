import { mkdirSync, renameSync, writeFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { normalizePath, type Plugin } from 'vite'

const EMBEDDED_FONT = /src:url\(data:font\/woff2;[^,]*,([^)]+)\)[^}]*/
const FONT_FILE = resolve('.cache/vant-icon.woff2')

/**
 * Vant's icon style, which every button imports, embeds a 25 kB font. As a file of its own the font is read
 * only by a screen that draws one of its icons. Its second source, on another firm's server, goes too.
 */
export const iconFontAsFile = (): Plugin => ({
  name: 'icon-font-as-file',
  apply: 'build',
  enforce: 'pre',
  transform: {
    filter: { id: /vant\/es\/icon\/index\.css$/ },
    handler(css) {
      const font = EMBEDDED_FONT.exec(css)?.[1]
      if (!font) this.error('The icon style no longer embeds its font')
      // Builds may overlap, and none must read half a file.
      const draft = `${FONT_FILE}.${process.pid}`
      mkdirSync('.cache', { recursive: true })
      writeFileSync(draft, font, 'base64')
      renameSync(draft, FONT_FILE)
      return css.replace(EMBEDDED_FONT, `src:url("${normalizePath(FONT_FILE)}") format("woff2")`)
    },
  },
})
