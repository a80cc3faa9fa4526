import { chooseSide } from '../runtime'

type Watch = (onRegained: () => void) => unknown

const side = chooseSide<Watch>({
  browser: () => (onRegained) => window.addEventListener('online', () => onRegained()),
  native: async () => (await import('./native')).watchNativeNetwork,
})

/** Runs whenever the device has a network again, for as long as the app lives. */
export async function onNetworkRegained(listener: () => void) {
  try {
    const watch = await side()
    await watch(listener)
  } catch (error) {
    console.warn('[network] cannot be watched', error)
  }
}
