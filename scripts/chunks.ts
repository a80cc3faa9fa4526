import type { Plugin } from 'vite'

/**
 * The pages of a launch, one file each. Left alone, the bundler makes a file of every shared icon and helper,
 * and a request costs more than most of them. A group takes its modules and all that they import, less what
 * an earlier group has taken.
 */
const launchGroups = [
  // Apart from our own code, so that the two are compiled side by side.
  { name: 'vue', test: /node_modules[\\/](@vue|vue|pinia)[\\/]/ },
  { name: 'start', test: /src[\\/]main\.ts/ },
  { name: 'orders', test: /src[\\/]pages[\\/]order[\\/]index\.vue/ },
  { name: 'order-detail', test: /src[\\/]pages[\\/]order[\\/]orderDetail\.vue/ },
]

export const chunkGroups = [{ name: 'locales', test: /virtual:text-tables/ }, ...launchGroups]

/** Has Chromium compile those files whole, on another thread while they load, not piecemeal on the main one. */
export const compileHints = (): Plugin => ({
  name: 'compile-hints',
  generateBundle: {
    // The hint counts only as a file's first line, and Vite writes its own above any banner.
    order: 'post',
    handler(_options, bundle) {
      for (const file of Object.values(bundle))
        if (file.type === 'chunk' && launchGroups.some(({ name }) => name === file.name))
          file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
    },
  },
})
