/*
 * Adds `$print` to components and leaves the printing code unloaded until it is called.
 */
import type { Plugin } from 'vue'
import type { PrintOptions } from '@/utils/print'

/** No arrow function: it may be called with `new`. */
function $print(target: string | Element, options?: PrintOptions) {
  // The promise is not returned, so a caller can neither wait for the printing nor catch its
  // failure.
  import('@/utils/print')
    .then(({ printElement }) => printElement(target, options))
    .catch((error: unknown) => console.error('[print] failed', error))
}

declare module 'vue' {
  interface ComponentCustomProperties {
    readonly $print: typeof $print
  }
}

export const print: Plugin = (app) => Object.assign(app.config.globalProperties, { $print })
