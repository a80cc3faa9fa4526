import mitt from 'mitt'
import { chooseSide } from '../runtime'
import { watchBrowserKeyboard } from './browser'

type Listener = (height: number) => void

const side = chooseSide<(listener: Listener) => unknown>({
  browser: () => watchBrowserKeyboard,
  native: async () => (await import('./native')).watchNativeKeyboard,
})

const changes = mitt<{ height: number }>()
let isWatched = false

async function startWatching() {
  isWatched = true
  try {
    const watch = await side()
    await watch((height) => changes.emit('height', height))
  } catch (error) {
    console.warn('[keyboard] cannot be watched', error)
  }
}

/** Tells the soft keyboard's height in px, 0 when it goes; the result stops listening. */
export function onKeyboardHeightChange(listener: Listener) {
  if (!isWatched) void startWatching()
  changes.on('height', listener)
  return () => changes.off('height', listener)
}
